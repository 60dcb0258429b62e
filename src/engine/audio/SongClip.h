#pragma once
#include <memory>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Tone.h"

namespace engine {

// One instrument of a song. It has a text of notes for each section, with a word for each beat:
//
//   e5 f#4+a4   notes, also several at once
//   _ .         holds what sounds; a rest
//   r R         the chord's root, and the same an octave higher
//   1 2 3       the chord's notes, counted upwards from Lowest
//
// A text that is shorter than its section begins again, and so do the texts when there are fewer than sections.
struct SongVoice {
  std::vector<std::string> Notes;
  std::string Lowest = "c3";
  Waveform Wave = Waveform::Triangle;
  float Volume = 0.3f;
  float Decay = 0.6f;  // like that of a ToneClip
  float Slide = 1;     // the factor by which a note's frequency changes while it lasts
  float Echo = 0;      // the volume of an echo beside what it repeats

  DESCRIBED(SongVoice)
};

// Music that is written as text. It can be looped without a seam.
//
//   Class: SongClip
//   Beat: 0.3                        # in seconds
//   Sections: [C Am F G, Am G F E7]  # a chord for each eight beats
//   Voices:
//     - {Echo: 0.3, Notes: [e5 _ d5 c5 g4 _ _ _  a4 _ c5 _ e5 _ _ _, .]}
//     - {Wave: Saw, Lowest: c2, Notes: [r r R r]}
class SongClip : public AudioClip {
 public:
  float Beat = 0.25f;
  std::vector<std::string> Sections;
  std::vector<SongVoice> Voices;

  float Length() const override;
  Decoder GetDecoder() const override;
  void OnLoaded() override;

 private:
  struct Score;
  std::shared_ptr<const Score> score_;  // none when it has a mistake

  DESCRIBED(SongClip)
};

}  // namespace engine
