/*
 * Reads the notes of a MIDI file into a list, with the rests between them, and draws that list as
 * lines. Tune takes the bytes apart through MidiBytes, whose reads move on to what is left, and
 * gathers notes and tempo changes in ticks. ReadFileFromPath turns ticks into seconds only once
 * all tracks are read, as a tempo found in one track counts for the notes of the others too.
 */
#include "ZidFramework/DeveloperOptions/MidiNotes.h"

#include <filesystem>
#include <fstream>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"

using namespace engine;

namespace {

using NoteInfo = MidiNotesGizmoExample::NoteInfo;

// A view of bytes that are owned elsewhere. A copy reads on by itself, without moving the
// original.
struct MidiBytes {
  std::string_view rest;

  std::string_view Take(std::size_t count) {
    // The other reads pass through here, so a length that goes beyond the data ends in an
    // exception.
    if (count > rest.size()) throw std::runtime_error("it ends too early");
    return std::exchange(rest, rest.substr(count)).substr(0, count);
  }
  unsigned Number(std::size_t bytes) {
    unsigned number = 0;
    for (const unsigned char byte : Take(bytes)) number = number << 8 | byte;
    return number;
  }
  // The bytes 0x81 0x48 give 1 << 7 | 0x48, which is 200.
  unsigned LongNumber() {  // seven bits a byte, for as long as the eighth is set
    for (unsigned number = 0;;) {
      const unsigned byte = Number(1);
      number = number << 7 | (byte & 0x7f);
      if (byte < 0x80) return number;
    }
  }
};

struct Tune {
  std::vector<NoteInfo> notes;
  std::map<long long, double> tempos{{0, 0.5}};  // seconds a beat, from that tick on
  double ticksPerBeat = 1;

  explicit Tune(MidiBytes file) {
    if (file.Take(4) != "MThd") throw std::runtime_error("it is no MIDI file");
    MidiBytes header{file.Take(file.Number(4))};
    // The format and the number of tracks aren't needed, as chunks are read until the bytes run
    // out.
    header.Take(4);
    ticksPerBeat = header.Number(2);
    if (ticksPerBeat == 0 || ticksPerBeat >= 0x8000) throw std::runtime_error("its time isn't counted in beats");
    while (!file.rest.empty()) {
      // A chunk of another kind is taken all the same, to get past it.
      const bool isTrack = file.Take(4) == "MTrk";
      const MidiBytes chunk{file.Take(file.Number(4))};
      if (isTrack) ReadTrack(chunk);
    }
    // ReadTrack adds a note when it ends, and one track follows the other, so the starts are out
    // of order until here.
    std::ranges::stable_sort(notes, {}, &NoteInfo::Time);
  }

  void ReadTrack(MidiBytes track) {
    std::multimap<unsigned, long long> sounding;  // since when, by channel and note
    long long time = 0;
    for (unsigned status = 0; !track.rest.empty();) {
      time += track.LongNumber();
      if (!track.rest.empty() && track.rest.front() & 0x80) status = track.Number(1);  // else as the last one
      if (status >= 0xf0) {
        // Only a 0xff event has a byte for its kind before the length; the && keeps that byte from
        // being read for the others.
        const bool isTempo = status == 0xff && track.Number(1) == 0x51;
        MidiBytes data{track.Take(track.LongNumber())};
        // The file gives microseconds a beat: 500000 becomes 0.5. A tempo at tick 0 replaces the
        // default.
        if (isTempo) tempos[time] = data.Number(3) / 1e6;
        continue;
      }
      const unsigned kind = status >> 4, note = track.Number(1), key = (status & 0xf) << 8 | note;
      // These two kinds carry a single data byte. Reading a second would put all that follows out
      // of step.
      const unsigned strength = kind == 0xc || kind == 0xd ? 0 : track.Number(1);
      if (kind == 0x9 && strength > 0) {
        sounding.emplace(key, time);
      } else if ((kind == 0x8 || kind == 0x9) && sounding.contains(key)) {
        // If the same key sounds twice, the one that began first ends first, since equal keys keep
        // their order of insertion. A note that is never ended isn't listed.
        const long long start = sounding.extract(sounding.lower_bound(key)).mapped();
        notes.push_back({static_cast<int>(note), start, time - start});
      }
    }
  }

  // Walks back from the last tempo before the tick. With 480 ticks a beat, 0.5 from tick 0 and
  // 0.25 from 960, tick 1440 gives (480 * 0.25 + 960 * 0.5) / 480 = 1.25 seconds.
  double ToSeconds(long long tick) const {
    double seconds = 0;
    for (auto tempo = tempos.rbegin(); tempo != tempos.rend(); ++tempo)
      if (tempo->first < tick) seconds += (std::exchange(tick, tempo->first) - tempo->first) * tempo->second;
    return seconds / ticksPerBeat;
  }
};

}  // namespace

DESCRIBE(MidiNotesGizmoExample,
         FIELDS(PathInAssets, DurationMidi, DurationMetric, NoteInfoListCount, NoteCount, RestCount, NoteInfoList,
                GizmosDrawAlways, GizmosDraw, GizmoDistancePerSecond, GizmoHeightPerNote, GizmoColorRest,
                GizmoColorNote, GizmoLengthScale, GizmoLengthOffset, GizmoMaxDrawIndex),
         OPERATIONS(ReadFileFromPath))

void MidiNotesGizmoExample::ReadFileFromPath() try {
  std::ifstream file(std::filesystem::path(Pack::Get().GetFolder()) / PathInAssets, std::ios::binary);
  if (!file) throw std::runtime_error("there is no such file");
  // Parsed in full before a field is touched, so a failure changes nothing. Tune keeps no view of
  // the bytes, so the temporary string may go after this line.
  const Tune tune(MidiBytes{std::string(std::istreambuf_iterator<char>(file), {})});
  const auto add = [&](int number, long long time, long long length) {
    const double start = tune.ToSeconds(time);
    // The length is the difference of two converted times, so a tempo change within the note is
    // counted.
    NoteInfoList.push_back({number, time, length, start, tune.ToSeconds(time + length) - start});
    DurationMidi = std::max(DurationMidi, time + length);
  };
  NoteInfoList.clear();
  DurationMidi = 0;
  for (const NoteInfo& note : tune.notes) {
    // DurationMidi is the latest end so far, so overlapping notes make no rest. After an end at
    // 480, a start at 720 gives a rest of 240 ticks.
    if (note.Time > DurationMidi) add(-1, DurationMidi, note.Time - DurationMidi);
    add(note.NoteNumber, note.Time, note.Length);
  }
  DurationMetric = tune.ToSeconds(DurationMidi);
  NoteInfoListCount = static_cast<int>(NoteInfoList.size());
  NoteCount = static_cast<int>(tune.notes.size());
  RestCount = NoteInfoListCount - NoteCount;
} catch (const std::runtime_error& failure) {
  LogError("Can't read ", PathInAssets, ": ", failure.what());
}

void MidiNotesGizmoExample::OnDrawLines() {
  if (!GizmosDraw) return;
  for (int i = 0; i < std::min<long long>(GizmoMaxDrawIndex, NoteInfoList.size()); ++i) {
    const NoteInfo& note = NoteInfoList[i];
    Lines::Color = note.NoteNumber < 0 ? GizmoColorRest : GizmoColorNote;
    Lines::Ray(Vector3(GizmoDistancePerSecond * note.TimeMetric, GizmoHeightPerNote * note.NoteNumber, 0),
               Vector3(GizmoLengthOffset + GizmoLengthScale * note.LengthMetric, 0, 0));
  }
}

DESCRIBE(MidiNotesGizmoExample::NoteInfo, FIELDS(NoteNumber, Time, Length, TimeMetric, LengthMetric))
