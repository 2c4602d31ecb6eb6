#pragma once

#include <climits>

#include "Engine/Math/Color.h"
#include "Engine/Scene/Component.h"

// Draws the notes of a tune among the designers' lines: time runs along x, pitch along y.
class MidiNotesGizmoExample : public engine::Component {
 public:
  struct NoteInfo {
    int NoteNumber = 0;                       // below 0 a rest
    long long Time = 0, Length = 0;           // ticks
    double TimeMetric = 0, LengthMetric = 0;  // seconds
    RECORD(NoteInfo)
  };

  std::string PathInAssets = "MidiReading/MidiFiles/bla.mid";  // a standard MIDI file, from the pack's folder
  long long DurationMidi = 0;
  double DurationMetric = 0;
  int NoteInfoListCount = 0;
  int NoteCount = 0;
  int RestCount = 0;
  std::vector<NoteInfo> NoteInfoList;
  bool GizmosDrawAlways = true;
  bool GizmosDraw = true;
  float GizmoDistancePerSecond = 10;
  float GizmoHeightPerNote = 1;
  engine::Color GizmoColorRest = engine::Color::Red;
  engine::Color GizmoColorNote = engine::Color::Green;
  float GizmoLengthScale = 1;
  float GizmoLengthOffset = 0;
  int GizmoMaxDrawIndex = INT_MAX;

  void ReadFileFromPath();  // a file that can't be read leaves all as it is, with an error in the log
  void OnDrawLines() override;
  COMPONENT(MidiNotesGizmoExample, engine::Component)
};
