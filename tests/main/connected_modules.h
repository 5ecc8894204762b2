#pragma once

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "main/r_data.h"
#include "support/installation.h"
#include "support/print_qstring.h"

#include <gmock/gmock.h>

// The main and the rights module in library mode, connected to the common database of a fresh installation.
// Nobody is logged in and no company is connected.
class ConnectedModules : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    static void connectCompany(int firm = 1); // and FirmT stands on it

    static int onCommon(const QString &sql) { return ExecQuery(sql, true, 60); }
    static int onCompany(const QString &sql) { return ExecQuery(sql, false, 60); }
    // Each row as its values joined by "|".
    static QStringList rowsOf(const QString &select, bool common = true);

    Installation installation;
    std::optional<TDM> mainModule;
    std::optional<TRDM> rightsModule;
};

// The text of the exception that the work ends with; empty when it succeeds.
QString failureOf(const std::function<void()> &work);
