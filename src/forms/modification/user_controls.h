#pragma once

#include "forms/controls/button.h"
#include "forms/data/db_grid.h"
#include "forms/x_form.h"
#include "platform/ado/ado_query.h"

// What users have changed on a form: its rows of CONTROLS. A row can be edited as the control's properties,
// or deleted together with the controls that it has added.
class TfrmXDel : public TXForm {
public:
    explicit TfrmXDel(TXForm &owner);

    std::function<void(QWidget &control)> EditControl; // opens the properties of a control of the form

protected:
    void DoShow() override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void read();
    void showState();
    void EditBtnClick();
    void DelBtnClick();

    TXForm &owner;
    TADOQuery ADOQuery;
    TDataSource DataSource;
    TRDBGrid DBGrid1{this};
    TRButton EditBtn{this, QStringLiteral("Popraw")}, DelBtn{this, QStringLiteral("Usuń")},
        CloseBtn{this, QStringLiteral("Zamknij")};
};
