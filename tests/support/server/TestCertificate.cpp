#include "support/server/TestCertificate.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include "engine/base/system/Files.h"
#include "engine/base/system/Random.h"

namespace {

template <class T>
std::unique_ptr<T, void (*)(T*)> Own(T* made, void (*release)(T*)) {
  if (!made) throw std::runtime_error("cannot make a test certificate");
  return {made, release};
}

std::string Printed(const std::function<void(BIO*)>& print) {
  const auto memory = Own(BIO_new(BIO_s_mem()), BIO_vfree);
  print(memory.get());
  char* text = nullptr;
  const long size = BIO_get_mem_data(memory.get(), &text);
  return {text, static_cast<size_t>(size)};
}

}  // namespace

TestCertificate::TestCertificate(const std::string& names) {
  const auto key = Own(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"), EVP_PKEY_free);
  const auto owned = Own(X509_new(), X509_free);
  X509* const certificate = owned.get();
  X509_set_version(certificate, X509_VERSION_3);
  X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key.get());

  const std::string subject = engine::Random::NewGuid();
  X509_NAME* const name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "O", MBSTRING_ASC, reinterpret_cast<const uint8_t*>(subject.c_str()), -1, -1, 0);
  X509_set_issuer_name(certificate, name);
  const auto hosts =
      Own(X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, names.c_str()), X509_EXTENSION_free);
  X509_add_ext(certificate, hosts.get(), -1);
  X509_sign(certificate, key.get(), EVP_sha256());

  CertificatePem = Printed([&](BIO* out) { PEM_write_bio_X509(out, certificate); });
  KeyPem = Printed([&](BIO* out) { PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
}

void TestCertificate::Trust(const std::filesystem::path& folder) const {
  const std::filesystem::path file = folder / "trusted.pem";
  engine::Files::Write(file, CertificatePem);
  setenv("SSL_CERT_FILE", file.c_str(), 1);
}
