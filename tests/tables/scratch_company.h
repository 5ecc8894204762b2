#pragma once

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"
#include "tables/description/table_data.h"
#include "tables/rado_table.h"

#include <gtest/gtest.h>

// A window for a table to be bound to: notes the messages that it gets.
struct ListWindow {
    explicit ListWindow(RADOTable &table);
    ~ListWindow();
    std::vector<int> take(); // the messages since the last call

    int handle;
    int refused = 0; // the message that it refuses
    std::vector<int> messages;
};

// What only the embedded server can. Tests choose.
struct ScratchServer {
    bool tellsOfOthers = false; // whether other sessions have written
    bool commitsAsOne = true;   // what is written in both databases
};

// The databases T_bin, with the tables that table components rely on, and T_dane_1, empty. The library is
// connected to both in library mode; user 3 "ANNA" works in firm 1. MainVar's session state and the switches
// that tables read are set anew for every test.
class ScratchCompany : public testing::Test, protected ScratchServer {
protected:
    using Type = tables::Type;
    static constexpr tables::Field identity = {.name = u"X_I", .type = Type::identity};

    ScratchCompany();
    ~ScratchCompany() override;

    // A component of the module "DM" with the table's columns and further fields. Nothing is opened.
    RADOTable &declare(const QString &name, const tables::Table &table,
                       tables::List<tables::Field> more = {});
    // The same, and the table is created where it is missing.
    RADOTable &create(const QString &name, const tables::Table &table, tables::List<tables::Field> more = {});
    // The detail's column holds the master's X_I.
    void link(RADOTable &detail, const QString &column, RADOTable &master, bool custom = false);

    // On the company database, or on the common one.
    static void run(const QString &sql, bool bin = false);
    static QString select(const QString &sql, bool bin = false); // "1|Anna; 2|NULL"

    // What the open table shows in a field, from its first row to its last: "Anna,Ewa". It ends on the last.
    static QString shown(RADOTable &table, QStringView field);
    // The text of the error that the step ends with; empty when it has none.
    static QString errorOf(const std::function<void()> &step);

    TemporaryServer server;
    TADOConnection common, company;
    QStringList statements; // all that went through the two connections; tests clear it
    // Asked first: answers in the server's place what that can't be made to say, else gives nothing.
    using Answer = std::function<std::vector<ado::Result>(const QString &, std::span<ado::Parameter>)>;
    Answer ownAnswer;
    std::unique_ptr<TDataModule> module = std::make_unique<TDataModule>();
};
