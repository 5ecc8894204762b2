/*
 * Lays out a window of sample controls with their first values, most of them in rows of a label
 * and a control. Each call of place() takes the next row and moves top down, so the order of calls
 * is the order on the screen, and whatever comes after the rows is placed from the final top.
 */
#include "controls_window.h"

#include "forms/controls/button.h"
#include "forms/controls/check_combo_edit.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/directory_edit.h"
#include "forms/controls/file_name_edit.h"
#include "forms/controls/radio_group.h"
#include "forms/controls/spin_edit.h"
#include "forms/data/lookup_combo_box.h"
#include "personnel/personnel_module.h"
#include "platform/system/date_time.h"

#include <QLabel>

using namespace Qt::StringLiterals;

ControlsWindow::ControlsWindow() : TXForm(u"DemoControlsF"_s) {
    setWindowTitle(u"Kontrolki"_s);
    auto *const percent = new TRSpinEdit(this);
    percent->MaxValue = 100;
    percent->SetValue(25);
    place(u"Procent"_s, u"Procent od 0 do 100"_s, *percent);

    auto *const day = new TRDateTimePicker(this);
    day->SetDateTime(today());
    place(u"Dzien"_s, u"Dzień"_s, *day);
    auto *const hour = new TRDateTimePicker(this, TRDateTimePicker::time);
    // A time is a fraction of a day, so 8.5 / 24 is half past eight.
    hour->SetDateTime(8.5 / 24);
    place(u"Godzina"_s, u"Godzina"_s, *hour);

    auto *const region = new TRComboBox(this);
    region->SetItems({u"łódzkie"_s, u"małopolskie"_s, u"śląskie"_s, u"świętokrzyskie"_s, u"wielkopolskie"_s});
    // Counts from 0, so 4 is the last of the five regions.
    region->setCurrentIndex(4);
    place(u"Wojewodztwo"_s, u"Województwo (Shift filtruje)"_s, *region);

    // Of the employee who is current in the main window.
    auto *const unit = new TRDBLookupComboBox(this);
    unit->SetDataSource(PDM->ZatrS);
    unit->SetDataField(u"Dzial"_s);
    place(u"Dzial"_s, u"Dział pracownika"_s, *unit);

    auto *const insurance = new TRCheckComboEdit(this);
    // The two lists run in parallel, a letter for each item, so "ER" stands for the first two. An
    // item added to one needs its partner in the other.
    insurance->ListaItems = {u"emerytalne"_s, u"rentowe"_s, u"chorobowe"_s, u"wypadkowe"_s};
    insurance->ListaChars = {u"E"_s, u"R"_s, u"C"_s, u"W"_s};
    insurance->setText(u"ER"_s);
    place(u"Ubezpieczenia"_s, u"Ubezpieczenia"_s, *insurance);

    auto *const file = new TFileNameEdit(this);
    file->Filter = u"Teksty|*.txt|Wszystkie|*.*"_s;
    place(u"Plik"_s, u"Plik"_s, *file);
    place(u"Folder"_s, u"Folder"_s, *new TDirectoryEdit(this));

    auto *const basis = new TRadioGroup(this);
    // Named and placed by hand, as it is taller than a row and has a title of its own instead of a
    // label.
    basis->setObjectName(u"Podstawa"_s);
    basis->setTitle(u"Podstawa zatrudnienia"_s);
    basis->Columns = 2;
    basis->SetItems({u"umowa o pracę"_s, u"umowa zlecenia"_s, u"umowa o dzieło"_s, u"powołanie"_s});
    basis->SetItemIndex(0);
    basis->setGeometry(12, top + 4, 356, 76);

    auto *const close = new TRButton(this, u"&Zamknij"_s);
    close->setObjectName(u"ZamknijBtn"_s);
    close->setGeometry(288, top + 90, 80, 26);
    close->OnClick = [this](QObject &) {
        // The department above edits the real employee's row, so an edit still open is posted
        // before the window closes. Without one there is nothing to post.
        if (PDM->ZatrT->Editing())
            PDM->ZatrT->Post();
        accept();
    };
    // Eight rows bring top from 12 to 252. The button then ends at 368, and a height of 380 leaves
    // the same margin of 12 below as at the sides.
    resize(380, top + 128);
}

// Users can change what has a name.
void ControlsWindow::place(const QString &name, const QString &label, QWidget &control) {
    constexpr int height = 24, distance = 30;
    auto *const text = new QLabel(label, this);
    // The label's name comes from the control's, as in lblProcent, so both can be told apart.
    text->setObjectName(u"lbl"_s + name);
    control.setObjectName(name);
    text->setGeometry(12, top, 170, height);
    control.setGeometry(188, top, 180, height);
    top += distance;
}
