// Pay lists that need exchange rates.

#include "hr/trips_module.h"
#include "main/data.h"
#include "payroll/pay_list.h"
#include "support/local_server.h"
#include "tables/transaction.h"

#include <atomic>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Two people are paid a hundred euro.
class RatesOnLists : public PayList {
protected:
    // The currency goes in before the component, whose formula needs its key. The last enter
    // leaves a second position current, which the test computes again on its own.
    void SetUp() override {
        PayList::SetUp();
        // The rates are fetched from the local server, whose port is known by now because the
        // fixture's members are built before SetUp runs.
        DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s, u"http://127.0.0.1:%1"_s.arg(bank.port));
        ExecQuery(u"DELETE FROM WALUTY"_s, false, 60);
        const int euro = add(*JDM->WalutyT, {{u"NAZWA_NUM", 144}, {u"NAZWA", u"euro"}}),
                  paid = addComponent(u"Wypłata", ComponentKind::oneOffPayment, 0);
        // With the served rate of 4,2500 each person gets 100 * 4.25 = 425.
        change(*MmDM->SkladnikT, {{u"Definicja", u"100*kurs(%1,0)"_s.arg(euro)}});
        list = addList(day(2024, 4, 10),
                       {{u"X_IDefList", define(u"Euro"_s, {paid}, {}, {{u"X_NOKART", true}})}});
        enter();
        hire(u"Lis");
        conclude(day(2020, 1, 1));
        position = enter();
    }

    // Has one table, whatever it is asked for.
    void answer(Peer &peer) {
        // Reads the request up to the blank line that ends its headers.
        while (!peer.readLine().isEmpty())
            ;
        ++requests;
        // Once set, the flag stays set, so a single request made within a transaction is enough to
        // fail the test.
        letsOthersWait = letsOthersWait || rado::inTransactionOfBoth();
        const QByteArray table = "<numer_tabeli>071/A/NBP/2024</numer_tabeli>\n"
                                 "<data_publikacji>2024-04-10</data_publikacji>\n"
                                 "<kod_waluty>EUR</kod_waluty>\n<kurs_sredni>4,2500</kurs_sredni>\n";
        // The length is counted in bytes from the array itself, so the table can be changed
        // without touching the header.
        peer.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
                   QByteArray::number(table.size()) + "\r\n\r\n" + table);
    }

    static QStringList amounts() {
        return stored(u"SELECT S.WW FROM POZLSKL S JOIN NPOZLIST P ON P.X_I=S.X_I_POZL "
                      u"WHERE P.X_ILista=%1 ORDER BY P.X_I"_s.arg(LDM->ListaT[u"X_I"].AsInteger()));
    }

    std::atomic<int> requests = 0;
    std::atomic<bool> letsOthersWait = false;
    const LocalServer bank{[this](Peer &peer) { answer(peer); }}; // last: it uses the others at once
};

} // namespace

TEST_F(RatesOnLists, NobodyWaitsForTheBank) {
    LDM->pzlstPrzeliczWszystkichZListy(pwzlAloud, false, false, false);
    EXPECT_THAT(amounts(), ElementsAre(u"425"_s, u"425"_s));
    // Two people share the fetched rate, so there are two requests and not four. The exchange sets
    // the counter back to zero for the second half.
    EXPECT_EQ(requests.exchange(0), 2); // its list of tables, and one of them

    // Without the stored rates the single position has to ask the bank again, which makes two new
    // requests.
    ExecQuery(u"DELETE FROM WALPOZ"_s, false, 60);
    goTo(list, position);
    compute();
    EXPECT_THAT(amounts(), ElementsAre(u"425"_s, u"425"_s));
    EXPECT_EQ(requests, 2);
    EXPECT_FALSE(letsOthersWait);
}
