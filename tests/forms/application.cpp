// All windows of the tests live in one application, which ends with the process.

#include <QApplication>

#include <gtest/gtest.h>

namespace {

class Application : public testing::Environment {
    void SetUp() override {
        static int count = 1;
        static char name[] = "forms", *arguments[] = {name, nullptr};
        new QApplication(count, arguments);
    }
};

const testing::Environment *const application = testing::AddGlobalTestEnvironment(new Application);

} // namespace
