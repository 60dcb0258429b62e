#pragma once
#include <filesystem>

#include "server/wire/ServerWire.h"

// A fresh, self-signed certificate with its key.
struct TestCertificate : ServerCertificate {
  // "DNS:localhost", "IP:127.0.0.1", or several with commas.
  explicit TestCertificate(const std::string& names);

  // Makes it the one certificate that this process trusts; to be called before its first secure connection.
  void Trust(const std::filesystem::path& folder) const;
};
