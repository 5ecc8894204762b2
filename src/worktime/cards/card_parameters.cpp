#include "worktime/cards/card_parameters.h"

#include "foundation/lib_general.h"
#include "tables/table_walk.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

enum ParameterKind { systemParameter = 0, userParameter = 1 };

struct RowMark {
    QStringView column;
    int *row;
};
constexpr RowMark rowMarks[] = {{u"GN", &GNRow},     {u"GNUP", &GNUPRow}, {u"GNUN", &GNUNRow},
                                {u"GNNN", &GNNNRow}, {u"GODB", &GODBRow}, {u"GPOS", &GPOSRow},
                                {u"GDYZ", &GDYZRow}, {u"GKDP", &GKDPRow}, {u"GII", &GIIZRow}};

constexpr int longestRowName = 40;

} // namespace

CardParameters::CardParameters() {
    tblParKartyPracy->OnNewRecord = handler(this, &CardParameters::tblParKartyPracyNewRecord);
    tblParKartyPracy->BeforeInsert = handler(this, &CardParameters::tblParKartyPracyBeforeInsert);
    tblParKartyPracy->BeforePost = handler(this, &CardParameters::tblParKartyPracyBeforePost);
    tblParKartyPracy->BeforeDelete = handler(this, &CardParameters::tblParKartyPracyBeforeDelete);
}

CardParameters::~CardParameters() { releaseCardBuffers(); }

void CardParameters::WczytajParametry() {
    forgetCardRows();
    if (!tblParKartyPracy->Reopen())
        tblParKartyPracy->CheckedRequery();
    const TableWalk walk(*tblParKartyPracy, {.order = u"X_I"_s});
    tblParKartyPracy->First();
    addRow(u"Nominalne godz.pracy"_s, false);
    // The first three are these whatever they are called, and are there even when they are not.
    for (const QString &name :
         {u"Godz.pracy rozliczone"_s, u"Godz.nadl.50% rozliczone"_s, u"Godz.nadl.100% rozliczone"_s}) {
        addRow(name, true);
        if (tblParKartyPracy->Eof())
            continue;
        arrKosztNum.back() = tblParKartyPracy[u"NUMKOSZT"].AsInteger();
        arrKosztNazwa.back() = tblParKartyPracy[u"RODZKOSZT"].AsString();
        tblParKartyPracy->Next();
    }
    for (; !tblParKartyPracy->Eof() && KartaRows < mostCardRows; tblParKartyPracy->Next())
        addUserRow();
    for (DayRecord &day : arrKartaPracy.items)
        day.count = KartaRows + 1;
}

void CardParameters::addRow(const QString &name, bool shown) {
    const auto rows = size_t(++KartaRows);
    arrNazwy.push_back(name.left(longestRowName));
    arrPokazuj.push_back(shown);
    arrDefinicje.resize(rows);
    arrGPU.resize(rows);
    arrKosztNum.resize(rows);
    arrKosztNazwa.resize(rows);
}

void CardParameters::addUserRow() {
    addRow(tblParKartyPracy[u"NAZWA"].AsString(), tblParKartyPracy[u"Pokazuj"].AsBoolean());
    arrDefinicje.back() = tblParKartyPracy[u"DEFINICJA"].AsString();
    arrGPU.back() = tblParKartyPracy[u"GPU"].AsBoolean();
    arrKosztNum.back() = tblParKartyPracy[u"NUMKOSZT"].AsInteger();
    arrKosztNazwa.back() = tblParKartyPracy[u"RODZKOSZT"].AsString();
    for (const RowMark &mark : rowMarks)
        if (tblParKartyPracy->FieldByName(mark.column).AsBoolean())
            *mark.row = KartaRows;
}

void CardParameters::tblParKartyPracyNewRecord() {
    tblParKartyPracy[u"RODZAJ"].SetAsInteger(userParameter);
    tblParKartyPracy[u"GPU"].SetAsBoolean(false);
    for (const RowMark &mark : rowMarks)
        tblParKartyPracy->FieldByName(mark.column).SetAsBoolean(false);
    tblParKartyPracy[u"Drukuj"].SetAsBoolean(true);
    tblParKartyPracy[u"Pokazuj"].SetAsBoolean(true);
}

void CardParameters::tblParKartyPracyBeforeInsert() {
    if (tblParKartyPracy->P_RecordCount() >= mostCardRows - 1)
        worktime::refuse(u"Można wprowadzić tylko 32 składniki"_s);
}

void CardParameters::tblParKartyPracyBeforePost() {
    if (tblParKartyPracy[u"NAZWA"].AsString().isEmpty())
        Lib::RaiseException(u"Pusta nazwa"_s);
}

void CardParameters::tblParKartyPracyBeforeDelete() {
    if (tblParKartyPracy[u"RODZAJ"].AsInteger() == systemParameter)
        worktime::refuse(u"Składnik systemowy"_s);
}
