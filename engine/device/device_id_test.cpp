#include "engine/device/device_id.h"

#include <sys/stat.h>

#include "engine/files.h"
#include "engine/testing.h"

TEST(DeviceId, IsMadeOnceAndKeptPrivate) {
  const TestFolder folder;
  LogLines log;
  const std::string id = UniqueDeviceIdentifierWrapper(folder / "id").UDI();
  EXPECT_EQ(id.size(), 32u);
  EXPECT_EQ(UniqueDeviceIdentifierWrapper(folder / "id").UDI(), id);
  EXPECT_NE(UniqueDeviceIdentifierWrapper(folder / "another").UDI(), id);
  struct stat info;
  ASSERT_EQ(stat((folder / "id").c_str(), &info), 0);
  EXPECT_EQ(info.st_mode & 0777, 0600u);
  EXPECT_TRUE(log.Take().empty());

  ReplaceFile(folder / "id", id.substr(5));
  EXPECT_NE(UniqueDeviceIdentifierWrapper(folder / "id").UDI(), id);
  for (const auto& line : log.Take()) EXPECT_EQ(line.find(id.substr(5)), line.npos);
  EXPECT_EQ(ReadFile(folder / "id.damaged"), id.substr(5));
}
