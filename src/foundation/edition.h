#pragma once

#include "foundation/page_encoding.h"
#include "foundation/sql_dialect.h"

#include <QString>

#include <memory>

class FormTopic;
class QWidget;
class RADOTable;
class TDataModule;
class TXForm;
struct TControlInfo;

// All in which the editions of the library differ. Shared code asks for the thing itself, never which edition
// it serves:
//
//     FillGrafik(path, edition().pages);
//
// The values below are those of the current edition, and of programs that are none. The earlier one names
// what it has otherwise in legacy/edition.cpp. Steps that only it takes are null here.
struct Edition {
    // Of the installation, on which both may work
    QStringView programName = u"DididizPRO", settingsFile = u"Dididiz.ini", programFile = u"Dididiz.exe",
                programVersion = u"10.00";

    // The servers on which it works
    const SqlDialect &(*dialectFor)(int databaseKind) = sqlServerDialect;

    // The holder's name follows; {table} is the table's.
    QStringView rowIsLocked = u"Rekord w tabeli {table} jest zablokowany przez użytkownika ";
    QStringView tableIsLocked = u"Tabela {table} jest zablokowana do wprowadzania przez użytkownika ";

    // Printouts
    PageEncoding pages = utf16Page;
    QStringView workCardColumns = u"11111111111111111111110"; // all but the orders

    // Tables
    bool lpIsRecordNumber = false; // else the column Lp is 0, and hosts number the rows
    void (*moduleCreated)(TDataModule &module) = nullptr;
    void (*tableCloses)(RADOTable &table) = nullptr; // while its rows are there; not when it reads them again
    void (*openedByExport)(RADOTable &table) = nullptr; // a host has opened a table that was closed

    // The relief that a position of a pay list takes from its employment's, or its employee's, and gives back
    double (*GetOdlicz)(int IPozListy, double Podatek) = nullptr;
    double (*GetPOdlicz)(int IPozListy, double Podatek) = nullptr;
    void (*ClearOdlicz)(int IPozListy) = nullptr;
    void (*ClearPOdlicz)(int IPozListy) = nullptr;

    // Windows
    QStringView fontName = u"Tahoma";
    // Under which the texts of a control are kept in other languages. Null: as the windows have it.
    QString (*translationKey)(const QString &control, const QString &form) = nullptr;
    bool showsWithoutCaptions = false; // a window whose labels' captions by users can't be read
    // Null, or a null answer, leaves the control to forms/addons/control_kinds.h.
    QWidget *(*createControl)(const TControlInfo &entry, const QString &window, QWidget &parent) = nullptr;
    std::unique_ptr<FormTopic> (*createCaption)(TXForm &form) = nullptr; // in place of the system's
};

const Edition &edition();
void setEdition(const Edition &edition); // once, before anything else; tests put the former one back
