#pragma once

#include "foundation/main_var.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_login.h"
#include "support/installation.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

// All data modules as a host has them, with ADMIN at work in the firm number 1; unlike a host, a test also
// sees the inside. A test program of its own, since such a session sets most of the state of the process.
class Session : public testing::Test {
protected:
    void SetUp() override {
        RApi::libraryLoaded(library);
        ASSERT_TRUE(
            RApi::ConnectBin(installation.folder()) &&
            RApi::LoginUser(QStringLiteral("ADMIN"), Installation::administratorPassword.toString()) &&
            RApi::ConnectDaneX(1))
            << MainVar::mainLastError.toStdString();
    }
    void TearDown() override { RApi::ApiFinalize(); }

    Edition library = {.programName = u"Test"};
    Installation installation;
};
