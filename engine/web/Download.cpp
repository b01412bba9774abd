#include "engine/web/Download.h"

#include <map>
#include <utility>

#include "engine/draw/Texture.h"
#include "engine/system/Error.h"
#include "engine/web/WebRequest.h"

namespace engine {
namespace {

// Never destroyed: what stands at the end of the program ends with it.
std::map<int, WebRequest>& Running() {
  static auto& running = *new std::map<int, WebRequest>;
  return running;
}

// Out of the map first: whoever ends with the request may ask for the same again.
WebRequest Take(int number) {
  const auto node = Running().extract(number);
  return node ? node.mapped() : WebRequest();
}

void Finish(int number, const ResultSubject<std::string>& answer) {
  const WebRequest request = Take(number);
  if (request.Error().empty()) {
    answer.Emit(request.Body());
  } else {
    answer.Fail(std::make_exception_ptr(Error(request.Error())));
  }
}

Stream<std::string> Start(const std::string& address) {
  static int last = 0;
  const int number = ++last;
  const ResultSubject<std::string> answer;
  WebRequest& request = Running()[number] = WebRequest::Get(address);
  request.WhenDone([=] { Finish(number, answer); });
  return answer.AsStream().Holding([=] { return [=] { Take(number); }; });
}

}  // namespace

Stream<std::string> Download(std::string address) {
  return Stream<std::string>::Of(std::move(address)).Then(&Start);
}

Stream<std::shared_ptr<Texture>> DownloadPicture(std::string address) {
  return Download(std::move(address)).Map([](const std::string& bytes) {
    return Texture::FromFile(bytes);
  });
}

}  // namespace engine
