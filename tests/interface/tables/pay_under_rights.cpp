// What somebody earns must not depend on the rights of whoever pays him.

#include "interface/beside_ewa.h"
#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

class PayUnderRights : public BesideEwa<HostWhoPays> {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        const int basicPay = addComponent(u"Zasadnicza", 1, 1);
        define(u"Płace", {basicPay}, inOrder(usualFields));
        addRegister();
        openLists();
    }

    enum { gross = 68 };
};

void enterBirth(int year) {
    const int persons = OpenTable(u"DANE PERSONALNE", false);
    ASSERT_TRUE(succeeded(TableEdit(persons) &&
                          SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(year, 5, 20)) &&
                          TablePost(persons)));
}

} // namespace

TEST_F(PayUnderRights, WhoMayAddNoCardsPaysTheSameForPartOfAMonth) {
    const auto payFromMidMonth = [this](const dadeve_char *surname) {
        hire(surname, u"Anna");
        enterBirth(1985);
        signContract(dateOf(2025, 10, 16), 6660);
        payList(
            dateOf(2025, 10, 31), 0, 0,
            u"%1 ANNA\r\n\r\nAngaż (16-10-2025 - 31-10-2025) nie obejmuje całego okresu wynagrodzeń listy "
            u"(Ostrzeżenie)"_s.arg(QStringView(surname).toString().toUpper()));
        return amounts();
    };
    const QString byAdministrator = payFromMidMonth(u"Nowak");
    EXPECT_LT(valueOf(gross), 6000);
    workWithout({u"KARTA PRACY", u"KARTA URLOPOWA", u"AKTUALNE ZATRUDNIENIE", u"ADRESY"}, false);
    openLists();
    EXPECT_EQ(payFromMidMonth(u"Lis"), byAdministrator);
    EXPECT_TRUE(refusedWith(TableInsert(OpenTable(u"KARTA PRACY", false)),
                            u"Nie masz praw do tworzenia nowych pozycji (KARTA PRACY)"_s));
}
