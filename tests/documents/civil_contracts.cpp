// Contracts of mandate and for a specific work, and the bills for them.

#include "documents/documents_module.h"
#include "interface/r_api_cursor.h"
#include "interface/r_api_documents.h"
#include "interface/r_api_tables.h"
#include "main/data.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

class CivilDocuments : public Staff {
protected:
    enum Document { mandate = 11, mandateBill = 12, work = 13, workBill = 14, appointmentBill = 38 };

    void SetUp() override {
        Staff::SetUp();
        ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
        hire();
    }

    static int sign(RADOTable &contracts) {
        return add(contracts, {{u"Data_zawarcia_umowy", day(2024, 3, 4)},
                               {u"Data_zakonczenia_pracy", day(2024, 5, 31)},
                               {u"Kwota", 3000}});
    }

    // A position of a list of that month's, with these system fields. Gives list and position.
    static std::pair<int, int> pay(int month, const std::vector<std::pair<int, double>> &fields) {
        ExecQuery(u"INSERT INTO Lista (Data_wyplaty, Od, Do) VALUES (:Paid, :From, :To)"_s,
                  {{u"Paid"_s, Variant::dateTime(day(2024, month, 28))},
                   {u"From"_s, Variant::dateTime(day(2024, month, 5))},
                   {u"To"_s, Variant::dateTime(day(2024, month, 10))}},
                  false, 60);
        const int list = stored(u"SELECT MAX(X_I) FROM Lista"_s).front().toInt();
        ExecQuery(u"INSERT INTO NPOZLIST (X_ILista) VALUES (%1)"_s.arg(list), false, 60);
        const int position = stored(u"SELECT MAX(X_I) FROM NPOZLIST"_s).front().toInt();
        for (int slot = 0; const auto &[field, amount] : fields)
            pzlstSetSys(position, ++slot, {.I = field, .ww = Money::fromDouble(amount)});
        return {list, position};
    }
    static void bind(const QString &table, int row, std::pair<int, int> payment) {
        ExecQuery(u"UPDATE %1 SET X_ILista=%2, X_IPozList=%3 WHERE X_I=%4"_s.arg(table)
                      .arg(payment.first)
                      .arg(payment.second)
                      .arg(row),
                  false, 60);
    }

    // The document's own tags after a rendering, or why there was none.
    static QString values(Document number, const QStringList &tags) {
        QString file;
        if (!RApi::PreviewMakieta(number, {}, {}, file))
            return MainVar::mainLastError;
        QStringList texts;
        for (const QString &tag : tags)
            texts += RmlDM->document(number)->Tags.find(u'#' + tag + u'#')->Value.text;
        return texts.join(u'|');
    }
};

TEST_F(CivilDocuments, BillShowsTheLastPaidInstalmentWithItsHoursAndOrders) {
    const int contract = sign(*PDM->UmZlecT);
    PDM->ratyumIloscRat = 3;
    PDM->UpdateRaty(*PDM->UmZlecT, *PDM->RatyUmT, urAll, 0);
    EXPECT_EQ(values(mandate, {u"IlośćRat"_s, u"PrintPesel"_s}), u"3|Nie");
    const auto bill = [] {
        return values(mandateBill,
                      {u"DataRaty"_s, u"KwotaRaty"_s, u"PPKPrac"_s, u"IloscGodzin"_s, u"Zlecenie"_s});
    };
    EXPECT_TRUE(bill().startsWith(u"Jeszcze nic nie wypłacono. Przed wydrukiem rachunku do umowy zlecenia"));

    const QStringList instalments = stored(u"SELECT X_I FROM RatyUm ORDER BY X_I"_s);
    bind(u"RatyUm"_s, instalments[0].toInt(), pay(3, {{SysField::TKwUmZlec, 1}}));
    const auto second = pay(4, {{SysField::TKwUmZlec, 1010},
                                {SysField::TPPKPracPodst, 20},
                                {SysField::TPPKPracDodat, 5},
                                {SysField::TPodstOpodat, 1010},
                                {SysField::TObnPodstOpodat26, 709.60},
                                {SysField::TKomornikGlob, 300}});
    bind(u"RatyUm"_s, instalments[1].toInt(), second);
    ExecQuery(u"DELETE FROM UMZLECCZAS"_s, false, 60);
    for (const auto &[date, time] : {std::pair(u"0404", u"09:00:00"),
                                     {u"0405", u"01:30:59"},
                                     {u"0410", u"00:45:00"},
                                     {u"0411", u"09:00:00"}})
        ExecQuery(u"INSERT INTO UMZLECCZAS (X_IZlec, Data, Czas) VALUES (%1, '2024%2', '%3')"_s.arg(
                      QString::number(contract), QStringView(date), QStringView(time)),
                  false, 60);
    EXPECT_EQ(bill(), u"28-04-2024|1\u00A0010,00|25,00|2:15|\u00A0");
    EXPECT_EQ(values(mandateBill, {u"Potrącono"_s}), u"300,00") << "the capital plan has its own line";
    EXPECT_EQ(values(mandateBill, {u"PodstOpodat"_s}), u"300,00") << "without what is exempt from tax";

    // The host's own choice, until he moves to another contract.
    const int contracts = RApi::OpenTable(u"UMOWY ZLECENIA"_s, false),
              rows = RApi::OpenTable(u"RATY DO UMOWY ZLECENIA"_s, false);
    const auto dayOfBillFor = [&](int instalment) {
        EXPECT_TRUE(RApi::TableLocate(rows, u"X_I"_s, instalments[instalment].toInt(), false));
        return bill().section(u'|', 0, 0);
    };
    EXPECT_EQ(dayOfBillFor(0), u"28-03-2024");
    EXPECT_EQ(bill().section(u'|', 0, 0), u"28-03-2024") << "printing moves nothing";
    EXPECT_EQ(dayOfBillFor(2), u"28-04-2024") << "not paid yet";
    EXPECT_EQ(dayOfBillFor(0), u"28-03-2024");
    sign(*PDM->UmZlecT);
    RApi::TableLast(contracts);
    EXPECT_TRUE(RApi::TableLocate(contracts, u"X_I"_s, contract, false));
    EXPECT_EQ(bill().section(u'|', 0, 0), u"28-04-2024");

    for (const QStringView order : {u"Most", u"Dom & Syn"}) {
        ExecQuery(u"INSERT INTO ZLEC (Nazwa) VALUES ('%1')"_s.arg(order), false, 60);
        ExecQuery(
            u"INSERT INTO POZKOSZT (X_I_POZL, X_I_ZLEC) SELECT %1, MAX(X_I) FROM ZLEC"_s.arg(second.second),
            false, 60);
        EXPECT_EQ(bill().section(u'|', -1),
                  order == u"Most"
                      ? u"Most"_s
                      : u"<table><tr><td>Most</td></tr><tr><td>Dom &amp; Syn</td></tr></table>"_s);
    }
    ExecQuery(u"DELETE FROM NPOZLIST WHERE X_I=%1"_s.arg(second.second), false, 60);
    EXPECT_EQ(bill(), u"Nie znaleziono listy płac, na której wypłacono tę umowę");
}

// Printed for a position; the next one is printed from the contract again, also after an error.
TEST_F(CivilDocuments, BillForAPositionDoesNotOutliveItself) {
    sign(*PDM->UmDzieloT);
    const auto bill = [] { return values(workBill, {u"KwotaRaty"_s, u"PlacaNetto"_s}); };
    const auto payment = pay(3, {{SysField::TKwUmDzielo, 3000}, {SysField::TPlacaNetto, 2700}});
    LDM->ListaT->Reopen();
    LDM->PozListT->Reopen();
    LDM->ListaT->Locate(u"X_I"_s, payment.first);
    for (const bool exists : {true, false}) {
        PDM->FromPozlist = true;
        EXPECT_EQ(bill(), exists ? u"3\u00A0000,00|2\u00A0700,00"_s
                                 : u"Nie znaleziono listy płac, na której wypłacono tę umowę"_s);
        EXPECT_TRUE(
            bill().startsWith(u"Jeszcze nic nie wypłacono. Przed wydrukiem rachunku do umowy o dzieło"));
        ExecQuery(u"DELETE FROM NPOZLIST"_s, false, 60);
    }
}

TEST_F(CivilDocuments, AppointmentIsBilledByItsOwnListOrTheOneThatIsOpen) {
    add(*PDM->UmOrgT, {{u"Data_zawarcia_umowy", day(2024, 3, 4)}, {u"Kwota", 500}});
    const auto bill = [] { return values(appointmentBill, {u"DataWypłaty"_s, u"Kwota"_s, u"PlacaNetto"_s}); };
    EXPECT_EQ(bill(), u"Nie znaleziono listy płac, na której wypłacono tę umowę");
    const auto own = pay(3, {{SysField::TPlacaNetto, 440}}), open = pay(4, {{SysField::TPlacaNetto, 450}});
    bind(u"UmOrg"_s, PDM->UmOrgT[u"X_I"].AsInteger(), own);
    PDM->UmOrgT->Requery();
    EXPECT_EQ(bill(), u"28-03-2024|500,00|440,00");

    const QScopedValueRollback notBound(MainVar::mainNoUmorgList, true);
    LDM->ListaT->Reopen();
    LDM->PozListT->Reopen();
    LDM->ListaT->Locate(u"X_I"_s, open.first);
    EXPECT_EQ(bill(), u"28-04-2024|500,00|450,00");
}

} // namespace
