/*
 * Reads a game's texts from delimited files and finds the language, font or sprite for an index,
 * ID or key. ReloadData builds the indices and the language count that the lookups rely on, so it
 * has to run first and again after the lists change. LoadLanguage goes through ReadLanguage to
 * ReadTable, which cuts a table into lines and lines into parts and fills one map from key to
 * text. That map goes to the caller and isn't kept here. Failed lookups by ID, index or key log an
 * error and fall back on a first or default entry.
 */
#include "ZidFramework/Meta/LocalizationData.h"

#include <set>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Label.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

namespace {

// Splits at any of the separators; where two fit, the earlier one in the list counts.
std::vector<std::string_view> SplitAtAny(std::string_view text, const std::vector<std::string>& separators) {
  // The pieces are views into text and must not outlive it. Empty ones are kept: "a;;" gives "a"
  // and an empty piece, and an empty text gives one empty piece.
  std::vector<std::string_view> pieces;
  std::size_t begin = 0;
  for (std::size_t i = 0; i < text.size();) {
    std::size_t length = 0;
    // The first separator that fits fixes length, so "\r\n" has to stand before "\r" in a list, or
    // one line end would count as two. An empty separator leaves length at 0 and never splits.
    for (const std::string& separator : separators)
      if (length == 0 && text.substr(i).starts_with(separator)) length = separator.size();
    if (length > 0) {
      pieces.push_back(text.substr(begin, i - begin));
      begin = i + length;
    }
    i += std::max<std::size_t>(length, 1);
  }
  pieces.push_back(text.substr(begin));
  return pieces;
}

// pt-BR, pt_br and ptbr are the same.
std::string NormalizeLocale(const std::string& locale) {
  std::string normalized;
  for (const char letter : locale)
    if (letter != '-' && letter != '_')
      normalized += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return normalized;
}

void AddIndex(std::map<std::string, int>& indices, const char* kind, const std::string& id, int index) {
  // emplace leaves an entry that is already there untouched, so the lowest index wins.
  if (!indices.emplace(id, index).second)
    LogError("Error - LocalizationDataManager - duplicate ", kind, " ", Quoted(id), ", keeping the first");
}

}  // namespace

DESCRIBE(LocalizationSpriteData, FIELDS(Key, LanguageSpriteDataList))

Ref<Sprite> LocalizationSpriteData::GetSprite(const std::string& languageID) const {
  for (const LanguageSpriteData& data : LanguageSpriteDataList)
    if (data.LanguageID == languageID) return data.Sprite;
  Log(LogLevel::Error, Join("No sprite found for language ", Quoted(languageID), " in asset ", Name), this);
  // Another language's picture stands in for the missing one; a list without entries gives null.
  return LanguageSpriteDataList.empty() ? nullptr : LanguageSpriteDataList.front().Sprite;
}

DESCRIBE(LocalizationDataManager,
         FIELDS(LanguageDetectionMode, DefaultLanguageIndex, ResourcesFolderPrefix, LanguageDataList,
                LanguageSpriteData, DefaultLocalizationSprite, DefaultFontAsset, ContentDelimiter, CommentCharacter,
                NewlineToken, KeyToken, LogDuplicateKeys, LogInvalidDelimiterLine, LogInvalidNoDelimiterLine,
                DoLogToConsole, DoLogLoadingProblemsToTempFile, JointTable, JointTableLanguages))

void LocalizationDataManager::ReloadData() {
  // ReadTable takes the front of this list, which therefore may not be empty.
  if (ContentDelimiter.empty()) {
    LogError("Error - LocalizationDataManager - no ContentDelimiter, taking ;;");
    ContentDelimiter = {";;"};
  }
  _languageIDs.clear();
  // The loops and range checks below go by this count, not by the size of the list.
  LanguageCount = static_cast<int>(LanguageDataList.size());
  for (int i = 0; i < LanguageCount; ++i) AddIndex(_languageIDs, "language id", LanguageDataList[i].LanguageID, i);
  _spriteKeys.clear();
  for (int i = 0; i < std::ssize(LanguageSpriteData); ++i)
    AddIndex(_spriteKeys, "sprite key", LanguageSpriteData[i]->Key, i);
}

int LocalizationDataManager::GetLanguageIndexBySystemLanguage() const {
  for (int i = 0; i < LanguageCount; ++i)
    if (LanguageDataList[i].SystemLanguage == Device::GetLanguage()) return i;
  return DefaultLanguageIndex;
}

int LocalizationDataManager::GetLanguageIndexByLanguageID() const {
  const std::string locale = NormalizeLocale(Device::GetLocale());
  // The first language with a fitting prefix wins: "pt-BR" becomes "ptbr" and fits "pt", so a
  // language that lists "pt" hides a later one that lists "pt-BR".
  for (int i = 0; i < LanguageCount; ++i)
    for (const std::string& known : LanguageDataList[i].LanguageIDsList)
      if (locale.starts_with(NormalizeLocale(known))) return i;
  return DefaultLanguageIndex;
}

int LocalizationDataManager::GetIndexForLanguageID(const std::string& languageID) const {
  const auto found = _languageIDs.find(languageID);
  if (found != _languageIDs.end()) return found->second;
  LogError("Error - LocalizationDataManager - unknown language id ", Quoted(languageID));
  // Also the answer when there are no languages at all, so the index still needs a range check.
  return 0;
}

const LocalizationDataManager::LanguageData& LocalizationDataManager::GetLanguageDataForID(
    const std::string& languageID) const {
  return GetLanguageDataForIndex(GetIndexForLanguageID(languageID));
}

const LocalizationDataManager::LanguageData& LocalizationDataManager::GetLanguageDataForIndex(int index) const {
  if (index >= 0 && index < LanguageCount) return LanguageDataList[index];
  LogError("Error - LocalizationDataManager - Invalid index ", index, " language count = ", LanguageCount);
  // Static, because the reference that is returned must outlive the call.
  static const LanguageData kNoLanguage;
  return LanguageDataList.empty() ? kNoLanguage : LanguageDataList.front();
}

const LanguageFontData& LocalizationDataManager::GetNativeFontAsset(int languageIndex) const {
  return GetFontAsset(languageIndex, GetLanguageDataForIndex(languageIndex).NativeFontIndex);
}

const LanguageFontData& LocalizationDataManager::GetFontAsset(int languageIndex, int fontIndex) const {
  // An invalid language index has by now become the first language, so fontIndex is checked
  // against that one's fonts.
  const std::vector<LanguageFontData>& fonts = GetLanguageDataForIndex(languageIndex).FontDataAssetList;
  if (fontIndex < 0) return fonts.empty() ? DefaultFontAsset : fonts.front();
  if (fontIndex < static_cast<int>(fonts.size())) return fonts[fontIndex];
  LogError("Invalid font index ", fontIndex, " for language index ", languageIndex, ", returning default");
  return DefaultFontAsset;
}

Ref<Sprite> LocalizationDataManager::GetSpriteForIndex(const std::string& key, int languageIndex) const {
  const std::string& languageID = GetLanguageDataForIndex(languageIndex).LanguageID;
  const auto found = _spriteKeys.find(key);
  if (found != _spriteKeys.end()) return LanguageSpriteData[found->second]->GetSprite(languageID);
  LogError("No sprite found for key ", Quoted(key), " and language id ", Quoted(languageID),
           ", returning default sprite");
  return DefaultLocalizationSprite;
}

LocalizationDataManager::Texts LocalizationDataManager::LoadLanguage(int languageIndex) {
  if (DoLogLoadingProblemsToTempFile) LoadingProblems.clear();
  const LanguageData& language = GetLanguageDataForIndex(languageIndex);
  const std::string folder = ResourcesFolderPrefix + language.RootFolderLocation;
  // An empty folder is reported but doesn't stop the reading, as the joint table may still have
  // texts for this language.
  if (FindAssets<TextAsset>(folder).empty()) {
    const std::string problem =
        Join("No text files found for language index=", languageIndex, " at location=", Quoted(folder));
    if (DoLogToConsole) LogError(problem);
    if (DoLogLoadingProblemsToTempFile) LoadingProblems.push_back(problem);
  }
  return ReadLanguage(language, DoLogToConsole);
}

LocalizationDataManager::Texts LocalizationDataManager::ReadLanguage(const LanguageData& language,
                                                                     bool doReport) const {
  // The joint table is read first and ReadTable keeps the first text of a key, so its texts win
  // over those in the folder. The column is the place of the ID in JointTableLanguages: with en
  // and fr, fr has column 1, which is the third part of a line.
  Texts texts;
  const auto column = std::find(JointTableLanguages.begin(), JointTableLanguages.end(), language.LanguageID);
  if (column != JointTableLanguages.end())
    if (const auto table = FindAsset<TextAsset>(JointTable + ".txt"))
      ReadTable(*table, texts, doReport, column - JointTableLanguages.begin(), JointTableLanguages.size());
  for (const auto& table : FindAssets<TextAsset>(ResourcesFolderPrefix + language.RootFolderLocation))
    ReadTable(*table, texts, doReport);
  return texts;
}

void LocalizationDataManager::ReportMissingKeys() const {
  if (!DoLogToConsole) return;
  std::vector<Texts> languages(LanguageDataList.size());
  std::set<std::string> allKeys;
  // Reads the tables of all languages afresh and drops them at the end. Faulty lines aren't logged
  // here, since doReport is false; LoadLanguage does that for the language it loads.
  for (std::size_t i = 0; i < languages.size(); ++i) {
    languages[i] = ReadLanguage(LanguageDataList[i], false);
    for (const auto& [key, text] : languages[i]) allKeys.insert(key);
  }
  for (std::size_t i = 0; i < languages.size(); ++i) {
    std::string missing;
    for (const std::string& key : allKeys)
      if (!languages[i].contains(key)) missing += (missing.empty() ? "" : ", ") + Quoted(key);
    if (!missing.empty()) LogWarning("Language ", Quoted(LanguageDataList[i].LanguageID), " lacks the keys ", missing);
  }
}

// Adds one column of a table to texts, skipping lines that don't fit. column counts from 0 and
// must be below columns, the number of texts that each line has after its key.
void LocalizationDataManager::ReadTable(const TextAsset& table, Texts& texts, bool doReport, std::size_t column,
                                        std::size_t columns) const {
  static const std::vector<std::string> kLineSeparators{"\r\n", "\r", "\n"};
  const std::string& delimiter = ContentDelimiter.front();
  std::string form = "key";  // of a joint table's lines
  for (const std::string& language : JointTableLanguages) form += Join(" ", delimiter, " ", language);
  int number = 0;
  for (const std::string_view line : SplitAtAny(table.Text, kLineSeparators)) {
    // Counted before anything is skipped, so that empty lines and comments don't shift the numbers
    // in the log.
    ++number;
    const auto report = [&](bool isWanted, const char* kind, const std::string& reason) {
      if (isWanted && doReport)
        LogError(kind, " line in file ", table.Name, "\" line ", number, " ", Quoted(line), "\n", reason);
    };
    if (line.empty() || line.front() == CommentCharacter) continue;
    std::vector<std::string_view> parts = SplitAtAny(line, ContentDelimiter);
    // Empty parts vanish, blank ones don't: "Key;;;;text" is still a pair, "Key;;" is turned down
    // for having one part, and "Key;; " gives Key an empty text.
    std::erase(parts, std::string_view());
    // Joint tables have a message of their own that shows the whole form, such as key ;; en ;; fr.
    // It heeds doReport but not the LogInvalid switches.
    if (columns > 1 && parts.size() != 1 + columns) {
      if (doReport) LogError(table.Name, ".txt:", number, ": expected ", form);
      continue;
    }
    // Other delimiters split too, but a line without the first one is turned down even if the
    // number of its parts is right.
    if (line.find(delimiter) == std::string_view::npos) {
      report(LogInvalidNoDelimiterLine, "Invalid",
             Join("not a comment (", CommentCharacter, ") nor a delimited line (", delimiter, ")"));
      continue;
    }
    if (parts.size() != 1 + columns) {
      report(LogInvalidDelimiterLine, "Invalid",
             Join("wrong amount of delimited (by ", Quoted(delimiter), "content = ", parts.size()));
      continue;
    }
    // The checks of the count make parts[1 + column] valid. Blanks are trimmed before the newline
    // token is replaced, so line breaks at either end of a text survive.
    const std::string key(Trimmed(parts[0])), value(Trimmed(parts[1 + column]));
    const auto known = texts.find(key);
    if (known != texts.end()) {
      report(LogDuplicateKeys, "Warning",
             Join("Key = ", Quoted(key), " already present with value = ", Quoted(known->second),
                  " new value = ", Quoted(value)));
      continue;
    }
    const std::string text = ReplaceInText(value, NewlineToken, "\n");
    // Only a text that is nothing but the token becomes the key: "OK ;; $" stores "OK", while "5
    // $" stays as it is.
    texts[key] = text == KeyToken ? key : text;
  }
}

DESCRIBE(LanguageFontData, FIELDS(FontAsset, Material))
DESCRIBE(LocalizationSpriteData::LanguageSpriteData, FIELDS(LanguageID, Sprite))
DESCRIBE(LocalizationDataManager::LanguageData,
         FIELDS(LanguageID, RootFolderLocation, NativeLanguageName, NativeFontIndex, FontDataAssetList, SystemLanguage,
                LanguageIDsList))
