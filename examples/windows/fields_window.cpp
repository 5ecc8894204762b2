/*
 * Shows the system fields in a grid, with an editor beside it for the parameters of the current
 * one. Messages tie the two together: scrolling or cancelling shows the parameters anew, a changed
 * parameter puts the row into edit, and a request to store saves the field. The table holds this
 * window's handle only from DoShow until the destructor.
 */
#include "fields_window.h"

#include "forms/data/db_grid.h"
#include "forms/data/db_navigator.h"
#include "forms/parameters/parameter_editor.h"
#include "foundation/window_message_numbers.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"

#include <QBoxLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

FieldsWindow::FieldsWindow()
    : TXForm(u"DemoFieldsF"_s), parameters(new QWidget(this)), name(new QLabel(parameters)) {
    setWindowTitle(u"Pola systemowe"_s);
    resize(700, 560);
    MmDM->PolaSysT->Reopen();
    fields.SetDataSet(&*MmDM->PolaSysT);

    auto *const navigator = new TRDBNavigator(this);
    navigator->SetDataSource(&fields);
    navigator->setFixedSize(260, 26);
    TRDBNavigator::Buttons buttons = TRDBNavigator::Buttons().set();
    buttons[TRDBNavigator::insert] = buttons[TRDBNavigator::erase] =
        false; // the law decides which fields exist
    navigator->SetEnabledButtons(buttons);
    auto *const grid = new TRDBGrid(this);
    grid->Columns = {{.FieldName = u"Numer"_s, .Width = 50}, {.FieldName = u"Nazwa"_s, .Width = 300}};
    grid->SetDataSource(&fields);
    name->setGeometry(8, 8, 260, 40);
    name->setWordWrap(true);
    parameters->setFixedWidth(272);

    auto *const all = new QGridLayout(this);
    all->addWidget(navigator, 0, 0);
    all->addWidget(grid, 1, 0);
    // Spans both rows, so that the parameters stand beside the navigator and the grid.
    all->addWidget(parameters, 0, 1, 2, 1);

    // Ties a message to a method that needs neither of its parameters, and answers 0.
    const auto does = [this](int message, void (FieldsWindow::*work)()) {
        answer(message, [this, work](qint64, qint64) {
            (this->*work)();
            return 0;
        });
    };
    does(fieldScrolledMessage, &FieldsWindow::showParameters);
    does(fieldEditCancelledMessage, &FieldsWindow::showParameters);
    answer(parameterChangedMessage, [](qint64, qint64) {
        // Only the first change has to begin the edit; later ones find it open.
        if (!MmDM->PolaSysT->Editing())
            MmDM->PolaSysT->Edit();
        // Parameters are no columns: without a written one the edit would be dropped when the row is left.
        TField &name = MmDM->PolaSysT[u"Nazwa"];
        name.SetValue(name.Value());
        return 0;
    });
    answer(storeFieldMessage, [](qint64, qint64) {
        systemField(MmDM->PolaSysT[u"X_I"].AsInteger()).Zapisz(0);
        return 0;
    });
}

FieldsWindow::~FieldsWindow() {
    // The table outlives this window, so it must forget the handle before the window is gone.
    MmDM->PolaSysT->_LFormHandle = 0;
    KasujPole();
}

// The controls come when the window has its size.
void FieldsWindow::DoShow() {
    TXForm::DoShow();
    MmDM->PolaSysT->_LFormHandle = handleOf(*this);
    // Called directly for the first row, as no scrolling has announced it yet.
    showParameters();
}

void FieldsWindow::showParameters() {
    // Reads the row that is current now, so the name, the hint and the editor all speak of the
    // same field.
    const int field = MmDM->PolaSysT[u"X_I"].AsInteger();
    name->setText(systemField(field).PobierzNazwe());
    name->setToolTip(systemField(field).opis);
    UstawPoleZGrida(*parameters, field);
}
