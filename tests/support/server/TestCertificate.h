#pragma once
#include <filesystem>
#include <string>

// A fresh, self-signed certificate with its key.
struct TestCertificate {
  // "DNS:localhost", "IP:127.0.0.1", or several with commas.
  explicit TestCertificate(const std::string& names);

  // Makes it the one certificate that this process trusts; to be called before its first secure connection.
  void Trust(const std::filesystem::path& folder) const;

  std::string CertificatePem;
  std::string KeyPem;
};
