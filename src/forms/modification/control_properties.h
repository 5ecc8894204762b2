#pragma once

#include "forms/controls/button.h"
#include "forms/x_form.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTabWidget>

class ControlVisibility;

// Controls that users add begin so, and thus never take the name of a designed one.
inline const QString addedControlPrefix = QStringLiteral("NewUsrCntrl_");

// What users set for a control, as its row of CONTROLS holds it. Numbers are as they were typed.
struct ControlLayout {
    QString left = QStringLiteral("0"), top = left, width = left, height = left;
    QString parent;
    bool isVisible = true;
};
struct ControlProperties {
    QString name, kind = QStringLiteral("button"), caption;
    QString table, field; // of a data-bound control
    QString order = QStringLiteral("0"), module;
    QString extensions; // with U+02DD in place of apostrophes
    bool isEnabled = true, isReadOnly = false;
    ControlLayout application, web;
};

// Shows the properties of a control of that form. Whoever opens it stores and applies them after OK:
//     const auto dialog = TXForm::Create<TfrmXConf>(form);
//     dialog->setWindowTitle(...);
//     dialog->edit(properties);
//     if (dialog->ShowModal() == QDialog::Accepted)
//         store(dialog->properties());
// The dialog itself keeps what has other tables: whether the field is required, and which groups of users see
// the control. While it is open, the modification mode rests, as nobody could edit a table in it.
class TfrmXConf : public TXForm {
public:
    explicit TfrmXConf(TXForm &owner);
    ~TfrmXConf() override;

    void edit(const ControlProperties &properties);
    ControlProperties properties() const; // the name of a new control still lacks its prefix

    // What people can choose from; what is typed stays.
    void offerParents(const QStringList &names);
    void offerTables(const QStringList &names);
    void offerFields(const QStringList &names); // when the form gets fillFieldsMessage
    void offerModules(const QStringList &names);

    bool NewMode = false; // a new control is being defined
    bool Copied = false;  // "Kopiuj" has ended it: from now on the form's menu offers to insert a copy

    static constexpr QStringView newControlTitle = u"Nowa kontrolka"; // the table of a detail can be chosen

    static inline TfrmXConf *current = nullptr; // the open one
    static inline ControlProperties copied;     // without a name: nothing yet

    void done(int result) override;

protected:
    void DoShow() override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    struct LayoutPage : QWidget {
        explicit LayoutPage(const QString &prefix);
        void show(const ControlLayout &layout);
        ControlLayout layout() const;

        QLineEdit Left{this}, Top{this}, Width{this}, Height{this};
        QComboBox Parent{this};
        QCheckBox Visible{QStringLiteral("Visible"), this};
    };

    void arrange();
    void limitName();
    void CTypeChange();
    void _NameChange();
    void OKClick();
    void CopyClick();

    TXForm &owner;
    bool choosesDetail = false;

    QTabWidget PageControl{this};
    QWidget &parameters;
    ControlVisibility &visibility;
    QLineEdit _Name{&parameters};
    QComboBox CType{&parameters};
    QLineEdit _Caption{&parameters}, _Order{&parameters};
    QComboBox TbName{&parameters}, FName{&parameters}, Modul{&parameters};
    QCheckBox _Enabled{QStringLiteral("Enabled"), &parameters};
    QCheckBox _ReadOnly{QStringLiteral("ReadOnly"), &parameters};
    QCheckBox _Required{QStringLiteral("Required"), &parameters};
    QPlainTextEdit _Ext{&parameters}, _Items{&parameters};
    QTabWidget PageControl1{&parameters};
    LayoutPage &application, &web;
    TRButton RButton1{&application, QStringLiteral("Przepisz na WWW")}, Copy{this, QStringLiteral("Kopiuj")},
        OK{this, QStringLiteral("OK")}, Anuluj{this, QStringLiteral("Anuluj")};
};
