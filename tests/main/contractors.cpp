/*
 * Checks the contractor module: how account number and bank follow each other, how the address is
 * filled, when a doubled tax number is told, and which buyers the queries for overdue invoices
 * list. The fixture adds the module to the connected main ones, after the company, because its
 * tables and queries read both databases. Rows are entered through KontrT so that its handlers
 * run.
 */
#include "main/contractor_module.h"
#include "main/row_entry.h"
#include "tables/rado_buffer.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

class ContractorRows : public ConnectedModules {
protected:
    void SetUp() override {
        ConnectedModules::SetUp();
        connectCompany();
        module.emplace();
        KDM->KontrT->Reopen();
    }
    void TearDown() override {
        // The contractor module has to go while the main module, destroyed by the base, still
        // exists.
        module.reset();
        ConnectedModules::TearDown();
    }

    std::optional<TKDM> module;
    const QString account = u"94109015220000000052255177"_s;
};

} // namespace

TEST_F(ContractorRows, NumberAndBankFollowEachOther) {
    const int plain = addRow(*DM->BankT, {{u"Nazwa", u"Śląski"}, {u"Nr_banku", u"10901522"}});
    // BankT is left on this bank, so the first step has to look the other one up and cannot rely
    // on the current row.
    const int old =
        addRow(*DM->BankT, {{u"Nazwa", u"Rolny"}, {u"Nr_banku", u"10201026-"}}); // BankT stays here
    KDM->KontrT->Insert();
    // The steps share one row. Clearing the bank keeps the number that the bank wrote there, and a
    // number of an unknown bank empties X_IB, which reads as 0.
    const struct {
        QStringView field;
        Variant value;
        QString number;
        int bank;
    } steps[] = {
        {u"BankKonto", account, account, plain},
        {u"BankKonto", u"10201026-123", u"10201026-123"_s, old},
        {u"X_IB", plain, u"10901522"_s, plain},
        {u"X_IB", Variant(), u"10901522"_s, 0},
        {u"BankKonto", u"99999999-1", u"99999999-1"_s, 0},
    };
    for (const auto &[field, value, number, bank] : steps) {
        enter(*KDM->KontrT, {{field, value}});
        EXPECT_EQ(KDM->KontrT[u"BankKonto"].AsString(), number);
        EXPECT_EQ(KDM->KontrT[u"X_IB"].AsInteger(), bank) << number.toStdString();
    }
}

TEST_F(ContractorRows, NamesFillTheAddressAndDoubledTaxNumbersAreTold) {
    addRow(*KDM->KontrT, {{u"Skrot", u"Gaz"}, {u"Nip", u"1"}});
    EXPECT_EQ(KDM->KontrT[u"Dane"].AsString(), u"Gaz"_s);
    // Entering Skrot fills Dane, so Dane is cleared after it for the two names to be taken, one to
    // a line.
    addRow(*KDM->KontrT,
           {{u"Skrot", u"Prąd"}, {u"Dane", Variant()}, {u"Nazwa_1", u"Energia"}, {u"Nazwa_2", u"SA"}});
    EXPECT_EQ(KDM->KontrT[u"Dane"].AsString(), u"Energia\r\nSA"_s);
    EXPECT_EQ(KDM->LkKontrT->RecordCount(), 2);

    mainLastError.clear();
    changeRow(*KDM->KontrT, {{u"Nip", u"1"}});
    EXPECT_EQ(mainLastError, u"Wpisany numer NIP (1) mają już kontrahenci:\r\n\r\nGaz\r\n (Ostrzeżenie)"_s);
    // The quotes belong to the tax number; the check for doubles has to take them as text, or the
    // query would break or match other rows.
    addRow(*KDM->KontrT, {{u"Skrot", u"Woda"}, {u"Nip", u"1' OR '1'='1"}});
    mainLastError.clear();
    changeRow(*KDM->KontrT, {{u"Nip", Variant()}});
    changeRow(*KDM->KontrT, {{u"Nip", u"2"}});
    // The contractor's own number with a space added is not a double, and neither the empty nor
    // the new number before it brings a warning.
    changeRow(*KDM->KontrT, {{u"Nip", u"2 "}});
    EXPECT_EQ(mainLastError, QString());
}

TEST_F(ContractorRows, InvoicesPastTheirTermAreListedForEachBuyer) {
    onCompany(
        u"CREATE TABLE FAKTURY ([X_INabywca] int, [Termin] datetime, [DoZaplaty] money, "
        u"[Data_wyst_wezwania] datetime, [Data_wyst_noty_ods.] datetime, [Data_zapl_noty_ods] datetime); "
        u"INSERT INTO FAKTURY VALUES (2,'2024-05-09',10,NULL,'2024-05-10',NULL), "
        u"(1,'2024-05-08',10,NULL,'2024-05-10','2024-05-10'), (1,'2024-04-30',10,NULL,NULL,NULL), "
        u"(1,'2024-05-10',10,NULL,NULL,NULL), (1,'2024-05-01',0,NULL,'2024-05-02',NULL)"_s);
    // With this date the terms of 30 April, 8 May and 9 May are 10, 2 and 1 days past. The invoice
    // due on the day itself is not late, and the one with nothing left to pay is left out.
    const QScopedValueRollback today(mainCurDate, encodeDate(2024, 5, 10));
    const auto rowsIn = [](TADOQuery &query, std::initializer_list<QStringView> columns) {
        QStringList rows;
        for (query.Open(); !query.Eof(); query.Next())
            rows += valuesOf(query, columns);
        return rows.join(u' ');
    };
    EXPECT_EQ(rowsIn(*KDM->PrzeterminowaneQ, {u"X_INabywca", u"DniPoTerminie"}), u"1|10 1|2 2|1"_s);
    // Buyer 1 has one interest note already paid and one, of 2 May, without a payment date; the
    // note of buyer 2 is unpaid too. Each buyer is listed once.
    EXPECT_EQ(rowsIn(*KDM->OdsetkiQ, {u"X_INabywca"}), u"1 2"_s);
}
