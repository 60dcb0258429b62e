#include "engine/audio/SongClip.h"

#include "engine/base/Log.h"
#include "engine/base/math/Scalar.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr int BeatsPerChord = 8;
constexpr float BeatsToEcho = 1.5f, LoudestEcho = 0.8f, FaintestEcho = 0.03f;
constexpr int Octave = 12, A4 = 4 * Octave + 9;  // pitches count semitones from c0

std::vector<std::string> Words(std::string_view text) {
  std::vector<std::string> words = Text::Split(text, " ", Text::EmptyParts::Drop);
  if (words.empty()) throw FormatError("a section is empty");
  return words;
}

// Takes "f#" or "Eb" from the front of the text.
int TakeKey(std::string_view& text) {
  constexpr std::string_view Keys = "c d ef g a b";
  const size_t key = Text::IsBlank(text) ? Keys.npos : Keys.find(Text::ToLower(text.substr(0, 1)));
  if (key == Keys.npos) throw FormatError(Format("\"{0}\" is no note", text));
  text.remove_prefix(1);
  const int sign = text.starts_with('#') - text.starts_with('b');
  text.remove_prefix(std::abs(sign));
  return static_cast<int>(key) + sign;
}

int ReadPitch(std::string_view text) {
  const int key = TakeKey(text);
  return key + Octave * Parse<int>(text);
}

class SongChord {
 public:
  explicit SongChord(std::string_view name) : root_(TakeKey(name)) {
    static const std::map<std::string_view, std::vector<int>> Kinds = {
        {"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}}, {"dim", {0, 3, 6}}};
    const auto kind = Kinds.find(name);
    if (kind == Kinds.end()) throw FormatError(Format("\"{0}\" is no kind of chord", name));
    steps_ = kind->second;
  }

  int PitchOf(const std::string& word, int lowest) const {
    const bool isHigh = word == "R", isRoot = isHigh || word == "r";
    if (!isRoot && !std::isdigit(word[0])) return ReadPitch(word);
    int pitch = lowest;
    for (int left = isRoot ? 1 : Parse<int>(word); !Has(pitch, isRoot) || --left > 0;) ++pitch;
    return isHigh ? pitch + Octave : pitch;
  }

 private:
  bool Has(int pitch, bool asRoot) const {
    const int step = (pitch - root_ + Octave) % Octave;
    return asRoot ? step == 0 : std::ranges::count(steps_, step) > 0;
  }

  int root_;
  std::vector<int> steps_;
};

}  // namespace

// The notes of all voices, read from their texts. Its times are in beats.
struct SongClip::Score {
  struct Note {
    const SongVoice* Voice;
    int Pitch, Start, Length;
  };

  explicit Score(const SongClip& song) : Beat(song.Beat), Voices(song.Voices) {
    if (!(Beat > 0)) throw FormatError("its beat takes no time");
    for (const SongVoice& voice : Voices) Write(voice, song.Sections);
  }
  Score(const Score&) = delete;

  void Write(const SongVoice& voice, const std::vector<std::string>& sections);
  void Write(const SongVoice& voice, const std::string& word, const SongChord& chord, int time);
  Samples Play() const;

  float Beat;
  int Length = 0;
  std::vector<SongVoice> Voices;
  std::vector<Note> Notes;
};

void SongClip::Score::Write(const SongVoice& voice, const std::vector<std::string>& sections) {
  if (voice.Notes.empty()) throw FormatError("a voice has no notes");
  int time = 0;
  for (size_t section = 0; section < sections.size(); ++section) {
    const std::vector<std::string> words = Words(voice.Notes.at(section % voice.Notes.size()));
    int beat = 0;
    for (const std::string& name : Words(sections[section])) {
      const SongChord chord(name);
      for (const int end = beat + BeatsPerChord; beat < end; ++beat) {
        Write(voice, words[beat % words.size()], chord, time++);
      }
    }
  }
  Length = time;
}

void SongClip::Score::Write(const SongVoice& voice, const std::string& word, const SongChord& chord, int time) {
  if (word == ".") return;
  if (word == "_") {
    const auto sounds = [&](const Note& note) { return note.Voice == &voice && note.Start + note.Length == time; };
    for (auto note = Notes.rbegin(); note != Notes.rend() && sounds(*note); ++note) ++note->Length;
    return;
  }
  for (const std::string& part : Text::Split(word, "+")) {
    Notes.push_back({&voice, chord.PitchOf(part, ReadPitch(voice.Lowest)), time, 1});
  }
}

Samples SongClip::Score::Play() const {
  Samples samples{.Channels = 2};
  const auto frameAt = [&](float beats) { return RoundHalfUp(beats * Beat * static_cast<float>(samples.Rate)); };
  const size_t count = frameAt(static_cast<float>(Length));
  std::array<std::vector<float>, 2> sides = {std::vector<float>(count), std::vector<float>(count)};
  // What rings on beyond the end is heard at the beginning.
  const auto add = [&](std::vector<float>& side, const std::vector<float>& sound, float time, float volume) {
    size_t frame = frameAt(time) % count;
    for (const float value : sound) {
      side[frame] += value * volume;
      if (++frame == count) frame = 0;
    }
  };
  for (const Note& note : Notes) {
    const SongVoice& voice = *note.Voice;
    const float frequency = 440 * std::exp2(static_cast<float>(note.Pitch - A4) / Octave);
    const Tone tone = {frequency, static_cast<float>(note.Length) * Beat, voice.Volume, frequency * voice.Slide};
    const std::vector<float> sound = tone.Play(voice.Wave, voice.Decay, samples.Rate);
    auto time = static_cast<float>(note.Start);
    for (std::vector<float>& side : sides) add(side, sound, time, 1);
    float volume = 1;
    for (size_t echo = 0; (volume *= std::min(voice.Echo, LoudestEcho)) > FaintestEcho; ++echo) {
      add(sides[echo % 2], sound, time += BeatsToEcho, volume);
    }
  }
  for (size_t frame = 0; frame < count; ++frame) {
    for (const std::vector<float>& side : sides) samples.Values.push_back(Samples::Quantize(side[frame]));
  }
  return samples;
}

float SongClip::Length() const { return score_ ? static_cast<float>(score_->Length) * Beat : 0; }

AudioClip::Decoder SongClip::GetDecoder() const {
  return [score = score_] { return score ? score->Play() : Samples(); };
}

void SongClip::OnLoaded() {
  try {
    score_ = std::make_shared<const Score>(*this);
  } catch (const std::exception& error) {
    Log::Error("The song \"{0}\" cannot be played: {1}", Name, error.what());
  }
}

DESCRIBE(SongVoice) {
  using V = SongVoice;
  type.Fields<&V::Notes, &V::Lowest, &V::Wave, &V::Volume, &V::Decay, &V::Slide, &V::Echo>();
}
DESCRIBE(SongClip) { type.Inherits<AudioClip>().Fields<&SongClip::Beat, &SongClip::Sections, &SongClip::Voices>(); }

}  // namespace engine
