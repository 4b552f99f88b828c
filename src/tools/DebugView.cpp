#include "tools/DebugView.h"

#include <malloc.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <mutex>

#include "core/DateTime.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "tools/ErrorTestText.h"
#include "ui/MyUiManger.h"

namespace {

// Returns the device's local time in units of 100 ns since the year 1, as outLog.txt has it.
int64_t TicksNow() {
  timespec now{};
  clock_gettime(CLOCK_REALTIME, &now);
  tm local{};
  localtime_r(&now.tv_sec, &local);
  const int64_t seconds = now.tv_sec + local.tm_gmtoff - DateTime{.year = 1}.Seconds();
  return seconds * 10'000'000 + now.tv_nsec / 100;
}

// Places an object at a corner of its parent. The lower left corner is (0, 0).
void Place(SceneObject& object, Vec2 corner, Vec2 distance, Vec2 size) {
  object.SetPlacement({corner, corner, /*pivot=*/corner, distance, size});
}

}  // namespace

// Receives the log, from any thread.
struct DebugView::Capture {
  std::mutex lock;
  std::ofstream file;
  std::string path, waiting;
  std::vector<std::string> errors;  // not shown yet
  decltype(Log::listener) before;

  std::vector<std::string> TakeErrors() {
    const std::scoped_lock hold(lock);
    return std::exchange(errors, {});
  }

  // Adds a line of the log to outLog.txt. Warnings wait for the next line of another kind, which
  // saves writing the file for each of them. If the game crashes first, they aren't lost, because
  // Log::Write prints each line to the terminal before it calls this.
  void Write(Log::Level level, std::string_view line) {
    static constexpr const char* kinds[] = {"Log", "Warning", "Error"};
    const std::scoped_lock hold(lock);
    // The field stackTrace is always empty, because the game records no stack traces.
    waiting +=
        fmt::format("{}----->{}:condition={},stackTrace=\n", kinds[int(level)], TicksNow(), line);
    if (level == Log::Level::Error) errors.emplace_back(line);  // OnFrame shows it
    if (level == Log::Level::Warning) return;
    if (!file.is_open()) file.open(path, std::ios::binary);
    file << waiting << std::flush;
    DebugView::Log(std::exchange(waiting, ""), TicksNow());  // for a debugger
  }
};

DebugView::~DebugView() {
  if (capture) Log::listener = capture->before;
}

// From now on, all lines of the log also go into the file outLog.txt.
void DebugView::OnFirstFrame() {
  capture = std::make_shared<Capture>();
  capture->path = Files::DataFolder() + "outLog.txt";
  std::error_code ignored;
  std::filesystem::remove(capture->path, ignored);
  Log("监听log成功！", TicksNow());
  Log("log路径：" + capture->path, TicksNow());
  capture->before = Log::listener;
  Log::listener = [kept = capture](Log::Level level, std::string_view line) {
    kept->Write(level, line);
    if (kept->before) kept->before(level, line);
  };
}

// Makes a small box with two lines: the frame rate, and the memory that the game uses.
void DebugView::MakeBox() {
  SceneObject& box = MyUiManger::LayerObject(Layer::Notice).Make("debug");
  Place(box, {0, 0}, {10, 10}, {150, 60});
  box.Add<Picture>().SetName("mask");
  const auto addLine = [&box](float y) {
    SceneObject& line = box.Make("line");
    Place(line, {0, 1}, {0, y}, {150, 30});
    Text& text = line.Add<Text>();
    text.SetColor(Rgb(0xff0000));
    return Ref<Text>(&text);
  };
  fps = addLine(0);
  memory = addLine(-30);
}

// Shows new errors at once. The frame rate and the used memory change twice a second.
void DebugView::OnFrame(float seconds) {
  if (seconds <= 0) return;
  mTimeLeft -= seconds;
  mAccum += 1 / seconds;
  ++mFrames;
  for (const std::string& error : capture->TakeErrors()) ErrorTestText::Instance().SetError(error);
  if (mTimeLeft > 0) return;
  if (!fps) MakeBox();  // the box is destroyed with its scene
  fps->Set(fmt::format("FPS:{:.2f}", mAccum / float(mFrames)));
  memory->Set(fmt::format("Mem:{:.2f}MB", GetUsedMemoryMB()));
  mTimeLeft = 0.5f;
  mAccum = 0;
  mFrames = 0;
}

// Keeps the latest lines of the log in memory, where a debugger finds them by their time. `timeKey`
// is this time in units of 100 ns. It must be unique, so a second line with the same is left out.
void DebugView::Log(std::string text, int64_t timeKey) {
  constexpr size_t mostLines = 21;  // a few are enough, because outLog.txt has all lines
  static std::mutex lock;
  const std::scoped_lock hold(lock);
  if (std::ranges::count(timeKeyList, timeKey) > 0) return;
  if (mLines.size() == mostLines) {
    mLines.pop_front();
    timeKeyList.pop_front();
  }
  mLines.push_back(std::move(text));
  timeKeyList.push_back(timeKey);
}

float DebugView::GetUsedMemoryMB() {
  return float(mallinfo2().uordblks) / 1024 / 1024;
}
