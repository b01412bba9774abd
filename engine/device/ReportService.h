#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using ReportValues = std::vector<std::pair<std::string, std::string>>;

// An outside service that only listens: analytics, app events, install tracking, attribution, beta
// distribution, crash reports. One that takes a while to start keeps what it is told until then.
class ReportService {
 public:
  virtual ~ReportService() = default;

  virtual void Start(const ReportValues& /*keys*/) {}  // what the service calls its ids and keys
  virtual void SetUser(std::string_view /*id*/) {}
  virtual void SetProperty(std::string_view /*name*/, std::string_view /*value*/) {}
  virtual void Track(std::string_view /*event*/, const ReportValues& /*values*/ = {}) {}
};

}  // namespace engine
