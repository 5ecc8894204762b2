// All windows of the tests live in one application, which ends with the process.

#include "foundation/addons/addon_session.h"
#include "foundation/main_var.h"
#include "platform/system/shared_memory.h"
#include "support/session_name.h"

#include <QApplication>

#include <gtest/gtest.h>

namespace {

class Application : public testing::Environment {
    void SetUp() override {
        static int count = 1;
        static char name[] = "forms", *arguments[] = {name, nullptr};
        new QApplication(count, arguments);
        // What windows share with add-ons has the window's name: tests that run side by side would share it.
        beginHostSession(sessionOfThisProcess());
    }
    void TearDown() override { SharedMemory::removeAll(MainVar::mainAddonPrefix); }
};

const testing::Environment *const application = testing::AddGlobalTestEnvironment(new Application);

} // namespace
