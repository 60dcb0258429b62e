#include <openssl/evp.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <fstream>
#include <thread>

#include "Bench.h"
#include "content/assets/OvarinSettings.h"
#include "content/assets/records/HashUtilities.h"
#include "content/update/download/OvarinAssetServer.h"
#include "engine/scene/loop/Loop.h"
#include "support/Sandbox.h"
#include "support/server/ProcessUsage.h"

using namespace engine;
using namespace Ovarin;
using namespace std::chrono_literals;
namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;

namespace {

constexpr size_t Megabyte = 1 << 20, BundleSize = 200 * Megabyte;

// Answers a GET with the bundle, which it never holds whole, and a POST with the bundle's address.
class BundleServer {
 public:
  BundleServer() : thread_([this] { Serve(); }) {}
  ~BundleServer() {
    stopping_ = true;
    tcp::socket(context_).connect(Endpoint());
    thread_.join();
  }

  tcp::endpoint Endpoint() const { return acceptor_.local_endpoint(); }
  std::string Url() const { return Format("http://127.0.0.1:{0}/", Endpoint().port()); }

 private:
  void Serve() {
    for (tcp::socket socket = acceptor_.accept(); !stopping_; socket = acceptor_.accept()) {
      boost::beast::flat_buffer buffer;
      http::request<http::string_body> request;
      http::read(socket, buffer, request);
      const bool isGet = request.method() == http::verb::get;
      const std::string start = Format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\n\r\n{1}",
                                       isGet ? BundleSize : Url().size(), isGet ? "" : Url());
      asio::write(socket, asio::buffer(start));
      for (size_t sent = 0; isGet && sent < BundleSize; sent += Megabyte) asio::write(socket, asio::buffer(block_));
    }
  }

  const std::string block_ = std::string(Megabyte, 'b');
  asio::io_context context_;
  tcp::acceptor acceptor_{context_, {asio::ip::address_v4::loopback(), 0}};
  std::atomic<bool> stopping_ = false;
  std::thread thread_;
};

// Blocks its caller, hashes each piece as it comes, and leaves it to the system when the file reaches the disk.
void BareDownload(const tcp::endpoint& server, const std::filesystem::path& path) {
  asio::io_context context;
  tcp::socket socket(context);
  socket.connect(server);
  http::write(socket, http::request<http::string_body>(http::verb::get, "/", 11));

  std::string piece(64 * 1024, '\0');
  boost::beast::flat_buffer buffer;
  buffer.reserve(piece.size());
  http::response_parser<http::buffer_body> parser;
  parser.body_limit(BundleSize);
  http::read_header(socket, buffer, parser);

  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> md5(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  EVP_DigestInit(md5.get(), EVP_md5());
  std::ofstream file(path, std::ios::binary);
  while (!parser.is_done()) {
    parser.get().body().data = piece.data();
    parser.get().body().size = piece.size();
    boost::system::error_code error;
    http::read(socket, buffer, parser, error);
    if (error && error != http::error::need_buffer) throw std::runtime_error(error.message());
    const size_t size = piece.size() - parser.get().body().size;
    EVP_DigestUpdate(md5.get(), piece.data(), size);
    file.write(piece.data(), static_cast<std::streamsize>(size));
  }
  uint8_t digest[EVP_MAX_MD_SIZE];
  EVP_DigestFinal(md5.get(), digest, nullptr);
}

}  // namespace

BENCH(BundleDownload) {
  const BundleServer server;
  const Sandbox app;
  const LogCapture quiet;
  const std::filesystem::path file = app.UserFolder() / "bundle";
  OvarinSettings::Current = Share(AssetBundleSettings{.bundleDirectory = app.UserFolder()});
  AssetServer::OvarinAssetServer::SetServerUrl(server.Url());
  BareDownload(server.Endpoint(), file);
  const auto bundle = Share(OvarinBundleInfo("bundle", "1", HashUtilities::GetMD5(file), BundleSize));
  const auto tidy = [&] { std::filesystem::remove(file); };
  tidy();

  const size_t heapBefore = ProcessUsage::HeapBytes();
  size_t mostHeap = heapBefore;
  std::chrono::duration<double> longestFrame{};
  const auto fetch = [&] {
    const Task<bool> download = AssetServer::OvarinAssetServer::DownloadBundle(
        "1", bundle, [](auto&) {}, nullptr);
    while (!download.IsDone()) {
      const auto start = std::chrono::steady_clock::now();
      Loop::Step(0);
      longestFrame = std::max<std::chrono::duration<double>>(longestFrame, std::chrono::steady_clock::now() - start);
      mostHeap = std::max(mostHeap, ProcessUsage::HeapBytes());
      std::this_thread::sleep_for(2ms);
    }
    if (!download.Result()) throw std::logic_error("the bundle was refused");
  };

  bench::Compare("update: a bundle of 200 MB fetched and verified", {fetch, tidy}, "bare Beast with MD5",
                 {[&] { BareDownload(server.Endpoint(), file); }, tidy}, bench::AtMost(1.3));
  bench::Report("update: extra memory meanwhile", double(mostHeap - heapBefore) / Megabyte, "allowed", 32,
                bench::AtMost(1), "MB");
  bench::Report("update: the longest frame meanwhile", longestFrame.count(), "a frame at 60 a second", 1.0 / 60,
                bench::AtMost(1));
}
