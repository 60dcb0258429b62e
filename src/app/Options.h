#pragma once
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <vector>

// The command line.
struct Options {
  static constexpr const char* Usage =
      "usage: run [--account NAME] [--server [https://]HOST[:HTTP:SOCKET] | --offline] [--platform Linux|Android]\n"
      "           [--scene NAME] [--headless] [--fast] [--seed N] [--seconds N] [--screenshot FILE]\n"
      "           [--pictures FOLDER] [--count N] [--log]";

  struct Address {
    std::string Host;
    uint16_t HttpPort = 18888, SocketPort = 19999;
    bool UsesTls = false;
  };

  std::string Account = "local";  // whose record is played
  std::optional<Address> Server;  // in place of the local one
  bool Offline = false;
  bool Log = false;  // all of it; otherwise the start screen leaves only the errors on

  bool Help = false;
  bool Headless = false;
  bool Fast = false;  // frames of 1/60 s without a wait; Seconds then counts their time
  std::optional<uint64_t> Seed;
  double Seconds = std::numeric_limits<double>::infinity();
  std::string Scene = "S_Start";
  std::string Platform = "Linux";  // as Android, the game plays the bundles that it has downloaded
  std::string Screenshot;          // where the last frame is written as a PNG file
  std::string Pictures;            // the folder in which the scenes "tour" and "pilot" keep what they show
  std::optional<int> Count;        // how many runs, inputs or kills a scene of "soak" plays

  // Throws std::invalid_argument, whose text says what is wrong.
  static Options Parse(const std::vector<std::string>& words);
};
