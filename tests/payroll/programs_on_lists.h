#pragma once

#include "benefits/benefits_module.h"
#include "main/data.h"
#include "payroll/with_lists.h"
#include "support/process.h"
#include "worktime/worktime_module.h"

// Four people who repay a loan, save, owe to a bailiff, took leave and fell ill in April 2024, and three
// lists that nobody has computed. Processes of their own do that, each with a user; the test is logged off,
// and looks at what they have stored.
class ProgramsOnLists : public WithLists {
protected:
    void SetUp() override {
        WithLists::SetUp();
        // EWA with the password "abc"
        ExecQuery(QStringLiteral("INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) "
                                 "SELECT 7, 'EWA', 'cdc', X_IRights FROM USERS"),
                  true, 60);
        const int bonus = addComponent(u"Premia", ComponentKind::oneOffPayment, 0);
        change(*MmDM->SkladnikT, {{u"Definicja", QStringLiteral("1000")}});
        // clang-format off
        const std::vector<int> fromGrossToNet = {
            3, 4, 9, 11, 16, 43, 135, 190, 47, 49, 50,                    // leave, sickness
            68, 70, 32, 33, 34, 35, 36, 37, 38, 39, 112, 115,             // gross pay, the employer's contributions
            71, 72, 73, 74, 75, 76, 77, 113, 79, 80, 81, 83, 171, 84,     // the employee's, tax
            187, 148, 87, 91, 92, 107};                                   // savings, bailiffs, loans; net pay
        // clang-format on
        const int bonuses = define(QStringLiteral("Premie"), {bonus}, fromGrossToNet),
                  mainDefinition =
                      define(QStringLiteral("Płace"), {basicPay}, fromGrossToNet, {{u"X_MAIN", true}});
        for (const QStringView surname : {u"Lis", u"Wilk", u"Ryś", u"Żuk"})
            takeOn(surname);
        for (const QStringView table :
             {u"LISTY PŁAC", u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"})
            ASSERT_NE(RApi::OpenTable(table.toString(), false), 0) << MainVar::mainLastError.toStdString();
        salaries = addListFor({u"Lis", u"Wilk"}, mainDefinition);
        otherSalaries = addListFor({u"Ryś", u"Żuk"}, mainDefinition);
        bonusOfLis = addListFor({u"Lis"}, bonuses);
        RApi::ApiFinalize(); // a copy of an open database would believe in its parent's locks
    }

    // --- Within a process

    static void logIn(const Installation &server, QStringView user, QStringView password) {
        // Else the login would wait for a sign of life from a session that was killed.
        server.open(Installation::prefix.toString() + QStringLiteral("_bin"))
            ->execute(QStringLiteral("UPDATE USERS SET X_InUse=0 WHERE Nazwa='%1'").arg(user));
        RApi::libraryLoaded(
            {.programName = u"Test", .settingsFile = u"Dididiz.ini", .programVersion = u"10.00"});
        if (!RApi::ConnectBin(server.folder()) || !RApi::LoginUser(user.toString(), password.toString()) ||
            !RApi::ConnectDaneX(1))
            throw Exception(MainVar::mainLastError);
        for (const QStringView table : {u"PRACOWNICY", u"LISTY PŁAC", u"POZYCJE LISTY"})
            RApi::OpenTable(table.toString(), false);
    }
    static void logInAsAdministrator(const Installation &server) {
        logIn(server, u"ADMIN", Installation::administratorPassword);
    }
    static void logInAsEwa(const Installation &server) { logIn(server, u"EWA", u"abc"); }

    static void compute(int list) {
        LDM->ListaT->Locate(QStringLiteral("X_I"), list);
        LDM->pzlstPrzeliczWszystkichZListy(pwzlAloud, false, false, false);
    }

    // --- For the test

    // What the company's database holds once these lists were computed, one after the other.
    QStringList computedAlone(const std::vector<int> &lists) const {
        const Installation copy(installation);
        Process program([&](const auto &) {
            logInAsAdministrator(copy);
            std::ranges::for_each(lists, compute);
        });
        EXPECT_TRUE(program.succeeds());
        return contents(copy);
    }

    // Each row, but for its own key and the moments of changes.
    static QStringList contents(const Installation &server) {
        TADOConnection company;
        company.ConnectionString =
            server.connectionString(Installation::prefix.toString() + QStringLiteral("_dane_1"));
        const auto select = [&](const QString &sql) {
            auto rows = std::make_unique<TADOQuery>();
            rows->SetConnection(&company);
            rows->SetSQL(sql);
            rows->Open();
            return rows;
        };
        QStringList all;
        for (const auto tables = select(QStringLiteral("SELECT name FROM sysobjects WHERE xtype='U'"));
             !tables->Eof(); tables->Next()) {
            const QString table = tables->Fields()[0]->AsString();
            for (const auto rows = select(QStringLiteral("SELECT * FROM [%1]").arg(table)); !rows->Eof();
                 rows->Next())
                all += table + textOf(*rows);
        }
        all.sort();
        return all;
    }

    // The rows that only one of them has.
    static QStringList differences(const QStringList &one, const QStringList &other) {
        QStringList rows;
        std::ranges::set_symmetric_difference(one, other, std::back_inserter(rows));
        return rows;
    }

    int salaries = 0, otherSalaries = 0, bonusOfLis = 0;

private:
    static void takeOn(QStringView surname) {
        hire(surname);
        change(*PDM->PracDaneT, {{u"Data_urodzenia", day(1985, 5, 20)}});
        conclude(day(2020, 1, 1));
        add(*ZDM->PotrcnT,
            {{u"DATA", day(2024, 1, 1)}, {u"KWOTA", 1000}, {u"IL_RAT", 12}, {u"N_PLAN", true}});
        add(*ZDM->WkladyT, {{u"DATA", day(2024, 1, 1)}, {u"WKLAD", 50}});
        add(*ZDM->KomorT, {{u"OD", day(2024, 1, 1)}, {u"KWOTA", 3000}});
        add(*dtmTabele->tblKartUrl, {{u"OD", day(2024, 4, 8)}, {u"DO", day(2024, 4, 12)}});
        add(*ZDM->KartZasT, {{u"OKRES_OD", day(2024, 4, 15)},
                             {u"OKRES_DO", day(2024, 4, 19)},
                             {u"SERIA", u"ZA"},
                             {u"NR", u"1234567"}});
    }

    static int addListFor(std::initializer_list<QStringView> surnames, int definition) {
        const int list = addList(day(2024, 4, 30), {{u"X_IDefList", definition}});
        PDM->ZatrAllT->Requery();
        for (const QStringView surname : surnames) {
            PDM->ZatrAllT->Locate(QStringLiteral("Nazwisko"), surname.toString());
            add(*LDM->PozListT, {});
        }
        return list;
    }

    static QString textOf(const TDataSet &row) {
        QString text;
        for (const TField *field : row.Fields())
            if (const QString &name = field->FieldName;
                name != u"X_I" && name != u"X_TIMESTAMP" && !name.startsWith(u"X_F") && !field->IsNull())
                text += QStringLiteral(" %1=%2").arg(name, field->Value().holds<QByteArray>()
                                                               ? QString::fromLatin1(field->AsBytes().toHex())
                                                               : field->AsString());
        return text;
    }
};
