#include "payroll/positions/components_beside.h"

#include "payroll/interpreter/source_data.h"
#include "payroll/system_fields/field_ids.h"
#include "platform/system/joined_numbers.h"
#include "tables/select/rado_statements.h"
#include "worktime/work_context.h"

#include <algorithm>
#include <set>

using namespace Qt::StringLiterals;

namespace {

const QString noCards = u"0"_s;

std::vector<int> benefitCardsIn(const QString &text) {
    std::vector<int> cards;
    if (!text.isEmpty() && text != noCards)
        for (const QStringView card : QStringView(text).split(u','))
            cards.push_back(card.toInt());
    return cards;
}

// A position with the lists that have corrected it.
struct Corrected {
    int number = 0; // X_NZatr
    std::vector<int> lists;
    PositionBeside position;

    void add(const PositionBeside::Component &component) {
        const auto known =
            std::ranges::find(position.components, component.id, &PositionBeside::Component::id);
        if (known == position.components.end())
            position.components.push_back(component);
        else
            known->isLowered = component.isLowered; // the whole month was computed again
    }

    void addBenefits(const TDataSet &row) {
        position.benefitDays += row[u"WW"].AsCurrency().toDouble();
        if (const QString cards = row[u"X_KartyZas"].AsString(); !cards.isEmpty())
            position.benefitCards = benefitCardsIn(cards); // a correction has counted the whole month again
    }
};

Corrected *correctedBy(const TDataSet &correction, std::vector<Corrected> &positions) {
    const int list = correction[u"X_IKorLista2"].AsInteger(), number = correction[u"X_NZatr"].AsInteger();
    const auto found = std::ranges::find_if(positions, [&](const Corrected &each) {
        return each.number == number && std::ranges::count(each.lists, list) > 0;
    });
    return found == positions.end() ? nullptr : &*found;
}

// Also the positions of the lists given.
std::unique_ptr<TADOQuery> storedRows(const PositionsWanted &wanted, const std::set<int> &lists) {
    SqlParameters parameters = {{u"BenefitDays"_s, int(SysField::TDnZas)},
                                {u"Employment"_s, wanted.employment},
                                {u"First"_s, Variant::dateTime(wanted.from)},
                                {u"Last"_s, Variant::dateTime(wanted.to)},
                                {u"Position"_s, wanted.without},
                                {u"Corrected"_s, wanted.withoutCorrected}};
    QString others;
    if (!lists.empty())
        others = u" OR L.[X_I] IN (%1)"_s.arg(joinedNumbers(lists));
    if (wanted.sickFrom != 0) {
        others += u" OR (L.[Do]>=:SickFrom AND (L.[Od]<=:SickTo OR D.[WW]<>0))"_s;
        parameters.emplace_back(u"SickFrom"_s, Variant::dateTime(wanted.sickFrom));
        parameters.emplace_back(u"SickTo"_s, Variant::dateTime(wanted.sickTo));
    }
    return worktime::selectRows(
        u"SELECT P.[X_I], P.[X_NZatr], P.[X_ILista], L.[X_IDefList], L.[Od], L.[Do], L.[Korekta2], "
        u"L.[X_IKorLista2], P.[X_KartyZas], D.[WW], S.[X_I_SKL], S.[WSP] FROM NPOZLIST P WITH (NOLOCK) "
        u"JOIN Lista L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] "
        u"LEFT JOIN POZLSYS D WITH (NOLOCK) ON D.[X_I_POZL]=P.[X_I] AND D.[X_I_SYS]=:BenefitDays "
        u"LEFT JOIN POZLSKL S WITH (NOLOCK) ON S.[X_I_POZL]=P.[X_I] AND S.[KOREKTA] IN (0, 2) "
        u"AND (S.[NOM]<>0 OR S.[WW]<>0) "
        u"WHERE P.[X_IZatrudnienie]=:Employment AND ((L.[Od]=:First AND L.[Do]=:Last)%1) "
        u"AND P.[X_I]<>:Position AND P.[X_I]<>:Corrected ORDER BY P.[X_I]"_s.arg(others),
        parameters);
}

// Adds the lists that hold what a correction corrects, when it wasn't among the rows.
std::vector<Corrected> read(const PositionsWanted &wanted, std::set<int> &correctedLists) {
    const auto rows = storedRows(wanted, correctedLists);
    std::vector<Corrected> positions;
    Corrected *current = nullptr; // none when it corrects one that isn't wanted
    for (int last = 0; !rows->Eof(); rows->Next()) {
        const TDataSet &row = *rows;
        if (const int position = row[u"X_I"].AsInteger(); std::exchange(last, position) != position) {
            if (row[u"Korekta2"].AsBoolean()) {
                current = correctedBy(row, positions);
                if (!current)
                    correctedLists.insert(row[u"X_IKorLista2"].AsInteger());
            } else {
                current = &positions.emplace_back();
                current->number = row[u"X_NZatr"].AsInteger();
                current->position = {.position = position,
                                     .definition = row[u"X_IDefList"].AsInteger(),
                                     .from = row[u"Od"].AsDateTime(),
                                     .to = row[u"Do"].AsDateTime()};
            }
            if (current) {
                current->lists.push_back(row[u"X_ILista"].AsInteger());
                current->addBenefits(row);
            }
        }
        if (const int component = row[u"X_I_SKL"].AsInteger(); current && component != 0)
            current->add({component, row[u"WSP"].AsFloat() < 1});
    }
    return positions;
}

} // namespace

const PositionBeside::Component *PositionBeside::find(int component) const {
    const auto found = std::ranges::find(components, component, &Component::id);
    return found == components.end() ? nullptr : &*found;
}

PositionsWanted PositionsWanted::beside(const TSourceData &computed) {
    return {.employment = computed.IZatrudnienie,
            .without = computed.IPozListy,
            .withoutCorrected = computed.IPozListy2,
            .from = computed.DataOd,
            .to = computed.DataDo};
}

std::vector<PositionBeside> positionsBeside(const PositionsWanted &wanted) {
    std::set<int> correctedLists;
    std::vector<Corrected> positions = read(wanted, correctedLists);
    // A correction may have counted days that what it corrects has not: then that was not asked for.
    for (size_t asked = 0; correctedLists.size() > asked;) {
        asked = correctedLists.size();
        positions = read(wanted, correctedLists);
    }
    std::vector<PositionBeside> found;
    for (Corrected &each : positions)
        found.push_back(std::move(each.position));
    return found;
}

QString benefitCardsText(std::span<const int> cards) {
    constexpr size_t mostCards = 25; // a month has a few; the column holds so many at the longest numbers
    return cards.empty() ? noCards : joinedNumbers(cards.last(std::min(cards.size(), mostCards)));
}

std::vector<int> benefitCardsOf(int position) {
    const auto cards =
        rado::firstValue(u"SELECT [X_KartyZas] FROM NPOZLIST WITH (NOLOCK) WHERE [X_I]=:Position"_s,
                         {{u"Position"_s, position}}, false);
    return cards ? benefitCardsIn(cards->toString()) : std::vector<int>();
}
