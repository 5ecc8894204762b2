// The answer to a bailiff who asks about the current employee: how he is employed, what he has earned, and
// which bailiffs were paid from it.

#include "benefits/benefits_module.h"
#include "documents/bailiff_certificate/bailiff_options.h"
#include "documents/bailiff_certificate/pay_rate.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/earnings_certificate/certificate_contract.h"
#include "documents/earnings_certificate/earned_positions.h"
#include "documents/earnings_certificate/employment_description.h"
#include "documents/earnings_certificate/garnishments.h"
#include "documents/earnings_certificate/month_tags.h"
#include "documents/engine/open_tables.h"
#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/pay_rights.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

constexpr int bailiffCertificate = 64;

// --- The case that the bailiff has asked about

struct BailiffCase {
    int bailiff;
    QString title;

    // Of the register on whose row the host stands.
    static BailiffCase chosen(bool isDeduction) {
        RADOTable &cases = isDeduction ? *ZDM->PotrcnT : *ZDM->KomorT;
        openWithMasters(cases);
        const TField &bailiff = isDeduction ? cases[u"X_IKomornik"] : cases[u"X_I_KOMORNIK"];
        return {bailiff.AsInteger(), cases[u"OPIS"].AsString().trimmed()};
    }
};

QString addressOf(int bailiff) {
    const auto found = rowByKey(
        u"SELECT [Dane_do_korespondencji], [Skrot], [Nazwa_1], [Nazwa_2] FROM %1.dbo.PKONTR WITH (NOLOCK)"_s
            .arg(bracketed(commonDatabaseName())),
        bailiff);
    if (found->Eof())
        return {};
    const auto text = [&](int column) { return found->Fields()[column]->AsString().trimmed(); };
    if (const QString address = text(0); !address.isEmpty())
        return address;
    QStringList names = {text(1), text(2), text(3)};
    names.removeAll(QString());
    return names.join(u'\n');
}

// --- The employment

QString payRateOfContract() {
    const RADOTable &contract = *PDM->UmPracaT;
    if (contract.IsEmpty() || !maySeePayOf(contract))
        return {};
    MmDM->lookForChangedDefinitions();
    std::vector<RatedPay> pay;
    for (int number = 1; number <= payItemCount(contract); ++number) {
        const PayItem item = payItem(contract, number);
        const auto component = MmDM->component(item.component.AsInteger());
        if (const Money amount = item.computed.AsCurrency(); component && amount > Money())
            pay.push_back({component->Kod_RSK, amount});
    }
    return payRate(pay);
}

// As of today: the bailiff wants to know whether there will be anything to deduct.
void setEmployment(BuiltInDocument &document) {
    const EmploymentSentence employment = GetOpisZatrudnienia();
    document.set(u"#JestZatrudniony#", employment.text);
    document.setFlag(u"#JestZatrudnionyBool#", employment.isCurrent);
    document.setFlag(u"#DrukujUmowyCywilnoPrawne#", employment.text.contains(u"cywilno"));

    setContractInForce(document, contractInForce(MainVar::mainCurDate));
    document.setFlag(u"#DrukujWarunkiWynagrodzenia#", true);
    document.set(u"#StawkaWynagrodzenia#", payRateOfContract());
}

// --- The earnings

void add(EarningsMonth &sum, const EarningsMonth &month) {
    for (const auto &[tag, amount] : month.amounts)
        sum.amounts[tag] += amount;
}

// Nobody earns less than nothing in a month: a correction has taken back there what was paid before.
std::vector<EarningsMonth> lastPaid(const std::vector<EarningsMonth> &months) {
    EarningsMonth last;
    for (const EarningsMonth &month : months | std::views::reverse) {
        last.year = month.year, last.month = month.month;
        add(last, month);
        if (isPaid(last))
            return {last};
    }
    return {};
}

std::vector<EarningsMonth> laidOut(const std::vector<EarningsMonth> &months, int layout) {
    if (layout == BailiffOptions::monthByMonth || months.empty())
        return months;
    if (layout != BailiffOptions::oneSum)
        return lastPaid(months);
    EarningsMonth all{.year = months.back().year, .month = months.back().month};
    for (const EarningsMonth &month : months)
        add(all, month);
    return {all};
}

void setEarnings(BuiltInDocument &document, const BailiffOptions &options) {
    const CountedLists lists = options.lists();
    document.setFlag(u"#JestTabelka#", options.mainZaswTabelka == BailiffOptions::monthByMonth);
    document.set(u"#WgOkresu#", lists.basisText());
    if (!showsMonths(document))
        return;
    const std::vector<EarningsMonth> paid = earningsByMonth(earningsOf(earnedPositions(lists, true)));
    const std::vector<EarningsMonth> shown = laidOut(paid, options.mainZaswTabelka);
    if (const int months = monthsWithPay(paid); months && options.showsWholePeriod())
        document.set(u"#LiczbaMiesięcy#", QString::number(months));
    setMonthTags(shown);
}

void setGarnishments(BuiltInDocument &document, const CountedLists &lists) {
    using enum GarnishmentRegister;
    const auto paid = paidGarnishments({orders, deductions}, lists, false);
    document.setFlag(u"#DrukujKomornika#", !paid.empty());
    setGarnishmentTags(document, paid, u"<B>brak</B>"_s);
}

void fillCertificate(BuiltInDocument &document) {
    const BailiffOptions options = bailiffOptions();
    const CountedLists lists = options.lists();
    const BailiffCase asked = BailiffCase::chosen(options.mainZaswZPotracenia);
    document.set(u"#TytułKomorniczy#", asked.title);
    document.set(u"#DaneDoKorespondencji#", addressOf(asked.bailiff));
    document.set(u"#LiczbaMiesięcy#", u"1"_s);
    document.setDate(u"#DataOd#", lists.period().from);
    document.setDate(u"#DataDo#", lists.period().to);
    document.setFlag(u"#DrukujCelZaświadczenia#", options.mainZaswDrukujCel);
    document.set(u"#CelZaświadczenia#", options.mainZaswCel);
    document.set(u"#Uwagi#", options.mainZaswUwagi);
    document.set(u"#DzienWyplaty#", options.mainZaswDzienWyplaty);
    document.set(u"#ZaMiesiace#", options.mainZaswZaMiesiace);
    setEmployment(document);
    setEarnings(document, options);
    setGarnishments(document, lists);
}

const DocumentContent::Registration certificate{{
    .document = bailiffCertificate,
    .tags =
        {
            {u"#TytułKomorniczy#"},
            {u"#DzienWyplaty#"},
            {u"#DaneDoKorespondencji#"},
            {u"#JestZatrudniony#", u"Zdanie opisujące rodzaj zatrudnienia w zadanym okresie"},
            {u"#JestZatrudnionyBool#"},
            {u"#DataZawarciaPierwszejUmowyOPracę#"},
            {u"#RodzajIOkresUmowyOPracę#"},
            {u"#WymiarCzasuPracyOstatniejUmowy#"},
            {u"#StanowiskoOstatniejUmowy#"},
            {u"#StanowiskoOstatniejUmowy_2#"},
            {u"#UmowaOPracę#"},
            {u"#StawkaWynagrodzenia#"},
            {u"#DrukujWarunkiWynagrodzenia#"},
            {u"#DrukujUmowyCywilnoPrawne#"},
            {u"#DataOd#", u"Data początkowa okresu, za który wystawiamy zaświadczenie"},
            {u"#DataDo#", u"Data końcowa okresu, za który wystawiamy zaświadczenie"},
            {u"#DrukujCelZaświadczenia#"},
            {u"#CelZaświadczenia#"},
            {u"#Uwagi#"},
            {u"#JestTabelka#"},
            {u"#WgOkresu#"},
            {u"#ZaMiesiace#"},
            {u"#DrukujKomornika#"},
            {u"#OznaczenieKomornika#"},
            {u"#OznaczenieKomornikaNazwaiAdres#"},
            {u"#OznaczenieKomornikaSkrotNazwaiAdres#"},
            {u"#WysokośćPotrąconychKwot#"},
            {garnishmentRows, u"Wiersze tabeli: sprawy komornicze z potrąconymi kwotami"},
            {u"#LiczbaMiesięcy#", u"Ile miesięcy obejmuje wybrany okres zatrudnienia"},
        },
    .prepare =
        [](BuiltInDocument &) {
            goToEmploymentOfToday();
            goToContractInForce(MainVar::mainCurDate);
        },
    .fill = fillCertificate,
    .around = withContractsInForce,
}};

} // namespace
