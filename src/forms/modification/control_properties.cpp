/*
 * The dialog in which users set the properties of one control. Its opener fills it by edit, shows
 * it and reads the result by properties. DoShow then enables the fields that fit the kind and the
 * mode, and reads what is kept in the common database. OKClick writes that part, the required
 * field and the visibility for groups, before it accepts. Any other ending goes through done,
 * which drops the visibility being edited.
 */
#include "forms/modification/control_properties.h"

#include "forms/addons/control_extensions.h"
#include "forms/label_captions.h"
#include "forms/modification/control_visibility.h"
#include "forms/modification/required_fields.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"
#include "tables/transaction.h"

#include <QLabel>

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView kinds[] = {
    u"bevel",     u"button",        u"checkbox", u"dateedit",    u"dbcheckbox", u"dbcolumn",
    u"dbcombo",   u"dbdateedit",    u"dbdetail", u"dbedit",      u"dbgraphic",  u"dblabel",
    u"dblibmemo", u"dblookupcombo", u"dbmemo",   u"dbtimeedit",  u"edit",       u"filenameedit",
    u"groupbox",  u"label",         u"memo",     u"pagecontrol", u"radiogroup", u"scrollbox",
    u"spinedit",  u"tabsheet"};
// "menu" is here but not among the kinds above; edit adds it to the list when it meets one.
constexpr QStringView withCaption[] = {u"menu",     u"label",    u"button",     u"groupbox",
                                       u"tabsheet", u"checkbox", u"dbcheckbox", u"dbcolumn"};

// The prefix alone decides, so a bound kind must have a name that begins with "db". "dbdetail"
// passes too, although it shows a table; CTypeChange treats it apart.
bool showsField(QStringView kind) { return kind.startsWith(u"db"); }

constexpr int longestName = 35; // in the table of controls that add-ons share

void offer(QComboBox &list, const QStringList &texts) {
    // Clearing and refilling an editable list changes its text, so the typed one is saved first
    // and put back last.
    const QString typed = list.currentText();
    list.clear();
    list.addItems(texts);
    list.setEditText(typed);
}

struct Place {
    QWidget &control;
    QString name;
    QRect bounds;
    QStringView label = {}; // left of the control, or above a high one
};

// Names and places the controls of one page. The labels are created here as children of the page,
// which deletes them.
void put(QWidget &page, std::initializer_list<Place> places) {
    constexpr int lineHeight = 21, labelWidth = 70;
    for (const auto &[control, name, bounds, text] : places) {
        control.setObjectName(name);
        control.setGeometry(bounds);
        if (text.isEmpty())
            continue;
        auto *const label = new QLabel(text.toString(), &page);
        label->setObjectName(u"lbl"_s + name);
        // _Name, 21 high at x 78, gets its label beside it from 8 to 78. _Ext, 84 high at y 134,
        // gets it above, at 113.
        if (bounds.height() > lineHeight)
            label->setGeometry(bounds.x(), bounds.y() - lineHeight, bounds.width(), lineHeight);
        else
            label->setGeometry(bounds.x() - labelWidth, bounds.y(), labelWidth, lineHeight);
    }
}

} // namespace

// --- One of the two layouts

TfrmXConf::LayoutPage::LayoutPage(const QString &prefix) {
    Parent.setEditable(true);
    // Enter in the field must not add the typed text to the offered names.
    Parent.setInsertPolicy(QComboBox::NoInsert);
    put(*this, {{Left, prefix + u"Left"_s, {78, 8, 110, 21}, u"Lewa"},
                {Top, prefix + u"Top"_s, {280, 8, 110, 21}, u"Góra"},
                {Width, prefix + u"Width"_s, {78, 34, 110, 21}, u"Szerokość"},
                {Height, prefix + u"Height"_s, {280, 34, 110, 21}, u"Wysokość"},
                {Parent, prefix + u"Parent"_s, {78, 60, 312, 21}, u"Rodzic"},
                {Visible, prefix + u"Visible"_s, {78, 88, 90, 21}}});
}

void TfrmXConf::LayoutPage::show(const ControlLayout &layout) {
    Left.setText(layout.left);
    Top.setText(layout.top);
    Width.setText(layout.width);
    Height.setText(layout.height);
    Parent.setEditText(layout.parent);
    Visible.setChecked(layout.isVisible);
}

ControlLayout TfrmXConf::LayoutPage::layout() const {
    return {Left.text(), Top.text(), Width.text(), Height.text(), Parent.currentText(), Visible.isChecked()};
}

// --- The dialog

TfrmXConf::TfrmXConf(TXForm &owner)
    : TXForm(u"frmXConf"_s, &owner), owner(owner), parameters(*new QWidget),
      visibility(*new ControlVisibility), application(*new LayoutPage(u"_"_s)),
      web(*new LayoutPage(u"W_"_s)) {
    current = this;
    PageControl.addTab(&parameters, u"Prametry"_s);
    PageControl.addTab(&visibility, u"Widoczność"_s);
    PageControl1.addTab(&application, u"Aplikacja"_s);
    PageControl1.addTab(&web, u"WWW"_s);
    // Filled before the signals are connected, since the first item already changes the current
    // text and would call CTypeChange too early.
    for (const QStringView kind : kinds)
        CType.addItem(kind.toString());
    CType.setMaxVisibleItems(16);
    for (QComboBox *list : {&TbName, &FName, &Modul}) {
        list->setEditable(true);
        list->setInsertPolicy(QComboBox::NoInsert);
    }
    // Hidden, but edit and properties still carry its value, so it comes back as it was given.
    _Enabled.hide();
    OK.setDefault(true);
    arrange();

    connect(&CType, &QComboBox::currentTextChanged, this, [this] { CTypeChange(); });
    connect(&_Name, &QLineEdit::textChanged, this, [this] { _NameChange(); });
    // Only the fields of the web page change here; nothing is stored before OK.
    RButton1.OnClick = [this](QObject &) { web.show(application.layout()); };
    OK.OnClick = [this](QObject &) { OKClick(); };
    Copy.OnClick = [this](QObject &) { CopyClick(); };
    Anuluj.OnClick = [this](QObject &) { reject(); };
}

TfrmXConf::~TfrmXConf() {
    // A dialog opened later may have taken this place, and its pointer must stay.
    if (current == this)
        current = nullptr;
}

void TfrmXConf::arrange() {
    setWindowTitle(u"Właściwości kontrolki \"\""_s);
    resize(466, 476);
    put(*this, {{PageControl, u"PageControl"_s, {8, 8, 450, 426}},
                {Copy, u"Copy"_s, {8, 442, 75, 25}},
                {OK, u"OK"_s, {302, 442, 75, 25}},
                {Anuluj, u"Anuluj"_s, {383, 442, 75, 25}}});
    put(parameters, {{_Name, u"_Name"_s, {78, 10, 136, 21}, u"Nazwa"},
                     {CType, u"CType"_s, {300, 10, 136, 21}, u"Rodzaj"},
                     {_Caption, u"_Caption"_s, {78, 36, 136, 21}, u"Napis"},
                     {_Order, u"_Order"_s, {300, 36, 136, 21}, u"Kolejność"},
                     {TbName, u"TbName"_s, {78, 62, 136, 21}, u"Tabela"},
                     {FName, u"FName"_s, {300, 62, 136, 21}, u"Pole"},
                     {Modul, u"Modul"_s, {78, 88, 136, 21}, u"Moduł"},
                     {_Enabled, u"_Enabled"_s, {8, 88, 60, 21}},
                     {_ReadOnly, u"_ReadOnly"_s, {230, 88, 100, 21}},
                     {_Required, u"_Required"_s, {336, 88, 100, 21}},
                     {_Ext, u"_Ext"_s, {8, 134, 206, 84}, u"Rozszerzenia"},
                     {_Items, u"_Items"_s, {230, 134, 206, 84}, u"Elementy listy"},
                     {PageControl1, u"PageControl1"_s, {8, 228, 428, 160}}});
    put(application, {{RButton1, u"RButton1"_s, {270, 88, 120, 25}}});
}

void TfrmXConf::edit(const ControlProperties &properties) {
    // This list can't be typed in, so setCurrentText would ignore a kind that isn't an item of it.
    if (CType.findText(properties.kind) < 0) // an item of a menu
        CType.addItem(properties.kind);
    CType.setCurrentText(properties.kind);
    _Name.setText(properties.name);
    _Caption.setText(properties.caption);
    TbName.setEditText(properties.table);
    FName.setEditText(properties.field);
    _Order.setText(properties.order);
    Modul.setEditText(properties.module);
    // Works on a copy, as the properties are constant. properties() turns the apostrophes back
    // into the stored sign, so both replacements must change together.
    _Ext.setPlainText(QString(properties.extensions).replace(storedApostrophe, u'\''));
    _Enabled.setChecked(properties.isEnabled);
    _ReadOnly.setChecked(properties.isReadOnly);
    application.show(properties.application);
    web.show(properties.web);
}

// _Required isn't part of the result, as OKClick stores it by itself.
ControlProperties TfrmXConf::properties() const {
    return {.name = _Name.text(),
            .kind = CType.currentText(),
            .caption = _Caption.text(),
            .table = TbName.currentText(),
            .field = FName.currentText(),
            .order = _Order.text(),
            .module = Modul.currentText(),
            .extensions = _Ext.toPlainText().replace(u'\'', storedApostrophe),
            .isEnabled = _Enabled.isChecked(),
            .isReadOnly = _ReadOnly.isChecked(),
            .application = application.layout(),
            .web = web.layout()};
}

void TfrmXConf::offerParents(const QStringList &names) {
    offer(application.Parent, names);
    offer(web.Parent, names);
}
void TfrmXConf::offerTables(const QStringList &names) { offer(TbName, names); }
void TfrmXConf::offerFields(const QStringList &names) { offer(FName, names); }
void TfrmXConf::offerModules(const QStringList &names) { offer(Modul, names); }

// --- Showing and closing

void TfrmXConf::DoShow() {
    choosesDetail = windowTitle() == newControlTitle; // before it is translated
    TXForm::DoShow();
    const bool isUserField = _Name.text().contains(u"_UserField_");
    _Name.setEnabled(!isUserField);
    // The name can be typed only for a new control. An existing one is known by it in the stored
    // rows.
    _Name.setReadOnly(!NewMode);
    if (NewMode)
        limitName();
    CType.setEnabled(NewMode && !isUserField);
    Copy.setEnabled(!NewMode);
    // Both handlers run only when a text changes, so they are called here once to match the state
    // to what edit has filled in.
    _NameChange();
    CTypeChange();
    // Must follow CTypeChange, which would enable the table and the field again. The kind is
    // disabled for such a control, so the user can't trigger that later.
    if (isUserField)
        for (QWidget *control : {&application.Parent, &web.Parent, &TbName, &FName})
            control->setEnabled(false);
    if (isUserField)
        _Required.setEnabled(false);
    // Without the common database the visibility stays closed, and its keep and giveUp then do
    // nothing.
    if (canReadCommonDatabase()) {
        _Required.setChecked(isFieldRequired(TbName.currentText(), FName.currentText()));
        visibility.open(owner.objectName(), _Name.text(), FName.currentText(), NewMode);
    }
    PageControl.setCurrentWidget(&parameters);
    PageControl1.setCurrentWidget(&application);
    MainVar::mainDefInterface = false;
}

void TfrmXConf::limitName() {
    const int longest = longestName - int(addedControlPrefix.size());
    // With the prefix of 12 characters, 23 of the 35 remain. A name of 30 keeps its first 22 and
    // its last one. This must come before setMaxLength, which would simply cut off the end.
    if (const QString name = _Name.text(); name.size() > longest)
        _Name.setText(name.left(longest - 1) + name.back()); // by which a copy differs
    _Name.setMaxLength(longest);
}

void TfrmXConf::done(int result) {
    // After OK there is nothing to give up: keep has already closed the rows.
    if (result != Accepted)
        shielded([this] { visibility.giveUp(); });
    // DoShow has switched this off; it gets the value of the owner back, not one remembered from
    // before.
    MainVar::mainDefInterface = owner.DefInterface;
    TXForm::done(result);
}

// --- What people do in it

void TfrmXConf::CTypeChange() {
    const QString kind = CType.currentText();
    // For example, "dbedit" opens table, field and the required mark, "dbcombo" also the list of
    // items, and "label" just the caption. A detail never has a field, and its table is open only
    // if the dialog began with the title for a new control.
    const bool isBound = showsField(kind), isDetail = kind == u"dbdetail";
    TbName.setEnabled(isBound && (!isDetail || choosesDetail));
    FName.setEnabled(isBound && !isDetail);
    _Required.setEnabled(isBound);
    _Caption.setEnabled(std::ranges::count(withCaption, QStringView(kind)) > 0);
    _Items.setEnabled(kind == u"dbcombo");
}

void TfrmXConf::_NameChange() { OK.setEnabled(!_Name.text().isEmpty()); }

// The form offers the fields of the table that is chosen now.
bool TfrmXConf::eventFilter(QObject *watched, QEvent *event) {
    // The form is asked each time the field list gets the focus, because the table may have
    // changed since. It answers through offerFields. The event then goes on to the base class as
    // usual.
    if (watched == &FName && current == this && event->type() == QEvent::FocusIn &&
        static_cast<QFocusEvent *>(event)->reason() != Qt::PopupFocusReason) // its own list has just closed
        sendWindowMessage(handleOf(owner), fillFieldsMessage);
    return TXForm::eventFilter(watched, event);
}

void TfrmXConf::OKClick() {
    const ControlProperties chosen = properties();
    // Both changes go in one allOrNothing call, and accept comes after it, so the dialog isn't
    // accepted if an exception leaves the block.
    if (canReadCommonDatabase())
        allOrNothing([&] {
            // A disabled box means that the mark isn't the user's to change here, so the stored
            // one is left alone.
            if (_Required.isEnabled() && !chosen.field.isEmpty()) // what has no field requires nothing
                requireField(chosen.table, chosen.field, _Required.isChecked(), chosen.kind == u"dbdateedit");
            // The name of a new control still lacks its prefix, but its rows must be stored under
            // the full one.
            visibility.keep(NewMode ? addedControlPrefix + chosen.name : chosen.name, chosen.field);
        });
    accept();
}

void TfrmXConf::CopyClick() {
    // Taken before OKClick, which closes the dialog. The button is disabled for new controls, so a
    // copy comes from an existing one.
    copied = properties();
    Copied = true;
    OKClick();
}
