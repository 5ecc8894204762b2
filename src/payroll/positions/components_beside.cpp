#include "payroll/positions/components_beside.h"

#include "payroll/interpreter/source_data.h"
#include "payroll/system_fields/field_ids.h"
#include "platform/system/joined_numbers.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

#include <algorithm>
#include <set>

using namespace Qt::StringLiterals;

namespace {

const QString noAbsences = u"0"_s;

std::optional<std::vector<int>> absencesIn(const QString &text) {
    if (text.isEmpty())
        return {};
    std::vector<int> absences;
    if (text != noAbsences)
        for (const QStringView absence : QStringView(text).split(u','))
            absences.push_back(absence.toInt());
    return absences;
}

AbsencesOfPosition absencesOf(const TDataSet &position) {
    return {.benefitCards = absencesIn(position[u"X_KartyZas"].AsString()),
            .leave = absencesIn(position[u"X_KartyUrl"].AsString())};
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

    void addAbsences(const TDataSet &row) {
        position.benefitDays += row[u"WW"].AsCurrency().toDouble();
        const AbsencesOfPosition counted = absencesOf(row); // by a correction for the whole month again
        if (counted.benefitCards)
            position.absences.benefitCards = counted.benefitCards;
        if (counted.leave)
            position.absences.leave = counted.leave;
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
    if (wanted.absentFrom != 0) {
        others +=
            u" OR (L.[Do]>=:AbsentFrom AND (L.[Od]<=:AbsentTo OR D.[WW]<>0 OR P.[X_KartyUrl]<>'%1'))"_s.arg(
                noAbsences);
        parameters.emplace_back(u"AbsentFrom"_s, Variant::dateTime(wanted.absentFrom));
        parameters.emplace_back(u"AbsentTo"_s, Variant::dateTime(wanted.absentTo));
    }
    return selectRows(
        u"SELECT P.[X_I], P.[X_NZatr], P.[X_ILista], L.[X_IDefList], L.[Od], L.[Do], L.[Korekta2], "
        u"L.[X_IKorLista2], P.[X_KartyZas], P.[X_KartyUrl], D.[WW], S.[X_I_SKL], S.[WSP] "
        u"FROM NPOZLIST P WITH (NOLOCK) "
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
                current->addAbsences(row);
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

QString AbsencesOfPosition::text(std::span<const int> absences) {
    constexpr size_t most = 25; // a month has a few; the column holds so many at the longest numbers
    return absences.empty() ? noAbsences : joinedNumbers(absences.last(std::min(absences.size(), most)));
}

AbsencesOfPosition AbsencesOfPosition::storedBy(int position) {
    const auto row =
        selectRows(u"SELECT [X_KartyZas], [X_KartyUrl] FROM NPOZLIST WITH (NOLOCK) WHERE [X_I]=:Position"_s,
                   {{u"Position"_s, position}});
    return row->IsEmpty() ? AbsencesOfPosition() : absencesOf(*row);
}
