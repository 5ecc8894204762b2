#include "benefits/sickness/notes_before_correction.h"

#include "benefits/benefits_module.h"
#include "payroll/positions/claimed_details.h"
#include "platform/dataset/field_value.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// Worked out, and what they were worked out for: a note that was changed since keeps what it has.
constexpr QStringView workedOut[] = {u"ETAT",   u"NAJN_KRAJ",  u"PODST_WYM_ZAS", u"IL_DNI_ZAS",
                                     u"ZAS_DZ", u"ZAS_BRUTTO", u"WYR_MAC"},
                      entered[] = {u"OKRES_OD", u"OKRES_DO",        u"RIP_ZASILKU",
                                   u"PROC_ZAS", u"X_PODST_WPISANA", u"X_DNI_WPISANE"},
                      typedIn[] = {u"PODST_WYM_ZAS", u"ZAS_DZ"};

QString numbersIn(const TDataSet &note, std::span<const QStringView> columns) {
    QStringList numbers;
    for (const QStringView column : columns) {
        const TField &field = note.FieldByName(column);
        numbers += field.IsNull() ? QString() : QString::number(field.Value().toDouble(), 'g', 15);
    }
    return numbers.join(u' ');
}

// No correction changes a base of which somebody has typed in a part.
QString enteredIn(const TDataSet &note) {
    const bool hasTypedBase =
        note[u"X_PODST_WPISANA"].AsBoolean() ||
        findValue(u"SELECT TOP 1 [X_I] FROM POZ_KRTZ WHERE [X_I_KARTY]=:Note AND [KOREKTA]=1"_s,
                  {{u"Note"_s, note[u"X_I"].AsInteger()}});
    return numbersIn(note, entered) + (hasTypedBase ? u' ' + numbersIn(note, typedIn) : QString());
}

} // namespace

void keepNotesBeforeCorrection(const TDataSet &correction, int corrected) {
    const int position = correction[u"X_I"].AsInteger();
    if (!valueByKey(u"SELECT [X_Zwolnienia] FROM NPOZLIST"_s, position).isNull())
        return;
    QStringList notes;
    for (const TDataSet &note : selectRows(
             u"SELECT * FROM KART_ZAS WHERE [X_I_HISTORII]=:Employment AND "
             u"[X_I_POZ_L_WD]=:Corrected ORDER BY [X_I]"_s,
             {{u"Employment"_s, correction[u"X_IZatrudnienie"].AsInteger()}, {u"Corrected"_s, corrected}}))
        notes += QStringList{note[u"X_I"].AsString(), enteredIn(note), numbersIn(note, workedOut)}.join(u':');
    if (!notes.empty())
        changeRows(u"UPDATE NPOZLIST SET [X_Zwolnienia]=:Notes WHERE [X_I]=:Position"_s,
                   {{u"Notes"_s, notes.join(u';')}, {u"Position"_s, position}});
}

bool returnNotesBeforeCorrection(int correction) {
    const QString notes = valueByKey(u"SELECT [X_Zwolnienia] FROM NPOZLIST"_s, correction).toString();
    bool haveChanged = false;
    for (const QString &note : notes.split(u';', Qt::SkipEmptyParts)) {
        const QStringList parts = note.split(u':');
        const int key = parts[0].toInt();
        const auto stored = claims::storedEntry(*ZDM->KartZasT, key);
        if (stored->IsEmpty() || enteredIn(*stored) != parts[1])
            continue;
        SqlParameters columns;
        for (qsizetype place = 0; const QString &number : parts[2].split(u' ')) {
            const QString column = workedOut[place++].toString();
            columns.emplace_back(column, number.isEmpty() ? Variant()
                                                          : fieldValue(stored->FieldByName(column).DataType(),
                                                                       number.toDouble()));
        }
        haveChanged |= claims::storeClaim(*ZDM->KartZasT, key, std::move(columns));
    }
    return haveChanged;
}
