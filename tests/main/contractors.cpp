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
        module.reset();
        ConnectedModules::TearDown();
    }

    std::optional<TKDM> module;
    const QString account = u"94109015220000000052255177"_s;
};

} // namespace

TEST_F(ContractorRows, NumberAndBankFollowEachOther) {
    const int plain = addRow(*DM->BankT, {{u"Nazwa", u"Śląski"}, {u"Nr_banku", u"10901522"}});
    const int old =
        addRow(*DM->BankT, {{u"Nazwa", u"Rolny"}, {u"Nr_banku", u"10201026-"}}); // BankT stays here
    KDM->KontrT->Insert();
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
    addRow(*KDM->KontrT,
           {{u"Skrot", u"Prąd"}, {u"Dane", Variant()}, {u"Nazwa_1", u"Energia"}, {u"Nazwa_2", u"SA"}});
    EXPECT_EQ(KDM->KontrT[u"Dane"].AsString(), u"Energia\r\nSA"_s);
    EXPECT_EQ(KDM->LkKontrT->RecordCount(), 2);

    mainLastError.clear();
    changeRow(*KDM->KontrT, {{u"Nip", u"1"}});
    EXPECT_EQ(mainLastError, u"Wpisany numer NIP (1) mają już kontrahenci:\r\n\r\nGaz\r\n (Ostrzeżenie)"_s);
    addRow(*KDM->KontrT, {{u"Skrot", u"Woda"}, {u"Nip", u"1' OR '1'='1"}});
    mainLastError.clear();
    changeRow(*KDM->KontrT, {{u"Nip", Variant()}});
    changeRow(*KDM->KontrT, {{u"Nip", u"2"}});
    changeRow(*KDM->KontrT, {{u"Nip", u"2 "}});
    EXPECT_EQ(mainLastError, QString());
}
