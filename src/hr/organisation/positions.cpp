#include "hr/organisation/positions.h"

#include "payroll/definition_tables.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/personnel_module.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int textsOfPositions = 19;   // X_Owner in Tresc
constexpr int comparedCharacters = 50; // of their names: earlier versions stored no longer ones
constexpr int placeOfOccupation = 12;  // in the filter "[X_IZawodu]=7" of one occupation's positions
constexpr int charactersOfOccupation = 20;

} // namespace

Positions::Positions() {
    StanowiskaT->BeforeOpen = handler(this, &Positions::StanowiskaTBeforeOpen);
    StanowiskaT->AfterOpen = handler(this, &Positions::StanowiskaTAfterOpen);
    StanowiskaT->OnNewRecord = newRow({.usually = handler(this, &Positions::StanowiskaTNewRecord)});
    StanowiskaT->AfterPost = StanowiskaT->AfterDelete = [this](TDataSet &) { LkStanowiskaT->Requery(); };
    StanowiskaT[u"Nazwa"].OnChange = [this](TField &name) {
        if (StanowiskaT->State() == TDataSetState::Insert)
            StanowiskaT[u"NazwaUmowa"].SetAsString(name.AsString());
    };
    LkStanowiskaT->BeforeOpen = handler(this, &Positions::LkStanowiskaTBeforeOpen);

    const auto countOtherTasks = [this](TDataSet &task) {
        SProcCzasu = SumaProcCzasu(task[u"X_I"].AsInteger());
    };
    OpisStanowiskaT->BeforeInsert = [this](TDataSet &) { SProcCzasu = SumaProcCzasu(-1); };
    OpisStanowiskaT->BeforeEdit = countOtherTasks;
    OpisStanowiskaT->BeforePost = [=, this](TDataSet &task) {
        countOtherTasks(task); // somebody else may have entered one meanwhile
        TField &share = task[u"Proc_czasu"];
        share.SetAsInteger(std::min(share.AsInteger(), 100 - SProcCzasu));
    };
}

int Positions::DajAktualneStanowisko(TDateTime data) {
    return selectValue(u"SELECT TOP 1 [X_IStanowiska] FROM UMPRACA WITH (NOLOCK) WHERE "
                       u"[X_IPracownik]=:Employee AND [OkresOd]<=:Day AND %1 "
                       u"ORDER BY [OkresOd] DESC, [X_I] DESC"_s.arg(approvedContracts),
                       {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
                        {u"Day"_s, Variant::dateTime(dateOf(data))}})
        .toInt();
}

int Positions::SumaProcCzasu(int nr) {
    return selectValue(u"SELECT SUM([Proc_czasu]) FROM OPISST WITH (NOLOCK) "
                       u"WHERE [X_I]<>:Task AND [X_IStanowiska]=:Position"_s,
                       {{u"Task"_s, nr}, {u"Position"_s, StanowiskaT[u"X_I"].AsInteger()}})
        .toInt();
}

// --- The library

void Positions::upgradePositions(RADOTable &positions) {
    if (positions._Bin)
        StanowiskaT->CreateTable(false);
    if (upkeep::addColumn(positions, u"NazwaUmowa"))
        changeRows(databaseOf(positions), u"update STANOW set [NazwaUmowa]=[Nazwa]"_s);
    upkeep::addColumns(positions);
    upkeep::addColumns(*ST_KwalT);
}

void Positions::StanowiskaTBeforeOpen() { upgradePositions(*StanowiskaT); }

void Positions::LkStanowiskaTBeforeOpen() {
    if (LkStanowiskaT->_Bin)
        StanowiskaT->_Bin = true;
    upgradePositions(*LkStanowiskaT);
}

void Positions::StanowiskaTAfterOpen() {
    for (RADOTable *detail : {WyposPrzyslT, SzkoleniaWymaganeT, OpisStanowiskaT})
        detail->Reopen();
    LkStanowiskaT->Reopen();
    if (storedRowCount(*StanowiskaT) > 0)
        return;
    enterUsualPositions();
    LkStanowiskaT->Requery();
}

void Positions::enterUsualPositions() {
    const auto texts =
        selectRows(u"SELECT [Nazwa] FROM Tresc WITH (NOLOCK) WHERE [X_Owner]=:Owner ORDER BY [X_I]"_s,
                   {{u"Owner"_s, textsOfPositions}});
    QStringList names;
    for (const TDataSet &row : texts)
        if (const QString name = row.FieldByName(u"Nazwa").AsString();
            !names.contains(name.left(comparedCharacters)))
            names += name;
    storeFirstRows(*StanowiskaT, int(names.size()), [&](int number) -> SqlParameters {
        const QString name = names[number - 1].left(StanowiskaT[u"Nazwa"].Size);
        return {{u"X_J"_s, number}, {u"Nazwa"_s, name}, {u"NazwaUmowa"_s, name}};
    });
}

void Positions::StanowiskaTNewRecord() {
    for (const QStringView examination : {u"BD_P", u"BD_K", u"BD_S", u"BD_W", u"BD_I"})
        StanowiskaT->FieldByName(examination).SetAsBoolean(false);
    if (!StanowiskaT->SFilter.isEmpty())
        StanowiskaT[u"X_IZawodu"].SetAsString(
            StanowiskaT->SFilter.mid(placeOfOccupation, charactersOfOccupation));
}
