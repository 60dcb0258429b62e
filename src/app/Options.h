#pragma once
#include <limits>
#include <string>
#include <vector>

// The command line.
struct Options {
  static constexpr const char* Usage = "usage: run [--headless] [--seconds N] [--scene NAME] [--screenshot FILE]";

  bool Help = false;
  bool Headless = false;
  double Seconds = std::numeric_limits<double>::infinity();
  std::string Scene = "S_Start";
  std::string Screenshot;  // where the last frame is written as a PNG file

  // Throws std::invalid_argument, whose text says what is wrong.
  static Options Parse(const std::vector<std::string>& words);
};
