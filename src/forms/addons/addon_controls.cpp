/*
 * Applies a table of control entries, shared with add-on programs, to the controls of a window,
 * and carries values and events between the two. The constructor registers answers to window
 * messages and then loads: entries of earlier database rows are freed, current rows are entered,
 * and each entry in use adjusts the control of its name or creates one. Later requests find their
 * control through MainVar::mainCName and copy between it and its entry. What rows have filled and
 * what add-ons were told is kept by window name, beyond the life of one form.
 */
#include "forms/addons/addon_controls.h"

#include "forms/addons/control_extensions.h"
#include "forms/addons/control_kinds.h"
#include "forms/addons/control_values.h"
#include "forms/addons/entry_state.h"
#include "forms/controls/button.h"
#include "forms/designed_size.h"
#include "forms/label_captions.h"
#include "foundation/addons/message_queue.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "foundation/window_message_numbers.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"
#include "tables/rows_by_sql.h"

#include <QAction>
#include <QLabel>
#include <QTabBar>
#include <QTabWidget>

#include <map>
#include <thread>

using namespace Qt::StringLiterals;

namespace {

enum FormMessage { readRequest = 1925, writeRequest = 1927, refreshRequest = 1932 };

// The comparison is exact and expects lower case. It matters only for controls that exist already,
// as create applies the font to whatever it makes.
bool hasFontSection(const QString &type) {
    static constexpr QStringView kinds[] = {u"label",      u"dblabel",  u"button",     u"checkbox",
                                            u"dbcheckbox", u"groupbox", u"pagecontrol"};
    return std::ranges::count(kinds, type) > 0;
}

// What fails is left out. A message of it would be a window too, for which the same fails again.
void quietly(const std::function<void()> &work) {
    // GetAddonControls wraps the loading and each entry separately, so that a failure in one
    // leaves the others to be applied.
    try {
        work();
    } catch (const std::exception &) {
    }
}

} // namespace

// The answers hold a bare pointer to this object, which must therefore live as long as the form
// can receive these messages.
AddonControls::AddonControls(TXForm &form) : FormTopic(form) {
    form.answer(readRequest, [this](qint64, qint64 what) {
        readControl(int(what));
        return 0;
    });
    form.answer(writeRequest, [this](qint64, qint64 what) {
        writeControl(int(what));
        return 0;
    });
    // Neither parameter of the message is used, so MainVar::mainCName must already hold the name
    // of the button when it arrives.
    form.answer(buttonClickedMessage, [this](qint64, qint64) {
        SendControlMessage(MainVar::mainCName, clicked);
        return 0;
    });
    form.answer(refreshRequest, [this](qint64, qint64) {
        RefreshAddonControls(false);
        return 0;
    });
    GetAddonControls();
}

// --- Loading

void AddonControls::GetAddonControls() {
    if (MainVar::mainErrorInBinTables || MainVar::NoAdvancedFields)
        return;
    table = ControlTable::ofWindow(form.objectName());
    if (!table)
        return;
    // readControl may have written the measured place and state of a control into the very fields
    // that apply reads, so this has to come before the entries are used.
    toldStates[form.objectName()].takeBack(*table);
    // Must precede loadRows, which passes over entries marked New. An entry that a row filled
    // earlier with New would otherwise be taken for an add-on's own and never be updated.
    dropEntriesOfDatabase();
    quietly([this] { loadRows({}); });
    for (int place = 0; place <= ControlTable::MAXCONTROLS; ++place)
        if (const TControlInfo entry = (*table)[place]; !entry.isFree())
            quietly([&] { apply(entry, arrExtControlInfo[size_t(place)]); });
}

void AddonControls::dropEntriesOfDatabase() {
    // The extensions are kept by place, and places are given out anew once entries have been
    // freed.
    arrExtControlInfo.fill({});
    // Emptied here and filled again by loadRows. The names are known only to this process, while
    // the mark in Visible lies in the table itself, so either of the two is enough to free an
    // entry.
    const std::set<QString> known = std::exchange(namesOfRows[form.objectName()], {});
    for (int place = 0; place <= ControlTable::MAXCONTROLS; ++place)
        if (const TControlInfo entry = (*table)[place];
            !entry.isFree() && ((entry[TControlInfo::Visible] & shownByDatabase) == shownByDatabase ||
                                known.contains(entry[TControlInfo::Name])))
            entry.clear();
}

// The condition is joined to the statement as it stands: it must be fixed text, either empty or
// beginning with a blank and AND.
void AddonControls::loadRows(QStringView condition) {
    if (!canReadCommonDatabase() || !TableExists(u"CONTROLS"_s, commonDatabase))
        return;
    const auto rows = selectRows(commonDatabase,
                                 u"SELECT * FROM CONTROLS WITH (NOLOCK) WHERE [FormName]=:Form%1 "
                                 "ORDER BY [New] DESC, [Order], [X_I]"_s.arg(condition),
                                 {{u"Form"_s, form.objectName()}});
    if (rows->Eof())
        return;
    // What the user's group doesn't see, by control and field.
    std::map<std::pair<QString, QString>, bool> visible;
    const auto rights =
        selectRows(commonDatabase,
                   u"SELECT [Name], [FName], [Visible] FROM V_CONTROLS WHERE [FormName]=:Form "
                   "AND [X_IUserGroup]=:Group ORDER BY [X_I]"_s,
                   {{u"Form"_s, form.objectName()}, {u"Group"_s, MainVar::mainUserRights}});
    // Where several rights concern the same control and field, the first by X_I counts, as
    // try_emplace keeps what is there.
    for (const TDataSet &row : rights)
        visible.try_emplace(
            {row.FieldByName(u"Name").AsString(), row.FieldByName(u"FName").AsString()},
            row.FieldByName(u"Visible").AsBoolean());

    for (const TDataSet &row : rows) {
        const QString name = row[u"Name"].AsString();
        // Rows with New come first. The first of them to fill an entry sets its New, so later rows
        // of that name are passed over; among rows without New, a later one overwrites an earlier
        // one.
        const auto entry = table->findOrAdd(name);
        if (!entry || (*entry)[TControlInfo::New]) // an add-on's own control goes before a row of its name
            continue;
        for (const auto &[field, column] : {std::pair(TControlInfo::CType, QStringView(u"CType")),
                                            {TControlInfo::Parent, u"Parent"},
                                            {TControlInfo::Caption, u"Caption"},
                                            {TControlInfo::FName, u"FName"},
                                            {TControlInfo::Text, u"Text"}})
            entry->set(field, row.FieldByName(column).AsString());
        for (const auto &[field, column] : {std::pair(TControlInfo::L, QStringView(u"L")),
                                            {TControlInfo::T, u"T"},
                                            {TControlInfo::W, u"W"},
                                            {TControlInfo::H, u"H"}})
            entry->set(field, onScreen(row.FieldByName(column).AsInteger()));
        entry->set(TControlInfo::Enabled, row[u"Enabled"].AsBoolean());
        entry->set(TControlInfo::ReadOnly, row[u"ReadOnly"].AsBoolean());
        const auto right = visible.find({name, row[u"FName"].AsString()});
        // The right of a group can only take away. A row with _Visible true and a right of false
        // is hidden, a row with _Visible false stays hidden whatever the right says, and without a
        // right the row decides.
        const bool isSeen = row[u"_Visible"].AsBoolean() && (right == visible.end() || right->second);
        entry->set(TControlInfo::Visible, isSeen ? shownByDatabase : hiddenByDatabase);
        entry->set(TControlInfo::Tag, row[u"Tag"].AsInteger());
        entry->set(TControlInfo::FloatVal, 1.0); // the step of a spin edit
        entry->set(TControlInfo::New, row[u"New"].AsBoolean());
        // The extensions have no field in the shared table, so they are kept beside it under the
        // same place.
        arrExtControlInfo[size_t(table->placeOf(*entry))] = row[u"Ext"].AsString();
        // Read back from the entry and not from the row, because dropEntriesOfDatabase compares
        // with the name as the entry holds it.
        namesOfRows[form.objectName()].insert((*entry)[TControlInfo::Name]);
    }
}

// --- Controls

// Entries are about what is on the form, and never about the form itself.
QWidget *AddonControls::parentOf(const TControlInfo &entry) {
    const QString name = entry[TControlInfo::Parent];
    return name.isEmpty() ? nullptr : findControl(form, name, true);
}

// An entry that names the form leaves the control where it was designed, for instance on a panel.
void AddonControls::moveToParent(QWidget &control, const TControlInfo &entry) {
    if (QWidget *const parent = parentOf(entry))
        moveInto(control, *parent);
}

// The search comes before New is looked at, so loading a second time adjusts a control created
// earlier and makes no double. An entry with neither a control nor New is passed over.
void AddonControls::apply(const TControlInfo &entry, const QString &extensions) {
    if (QWidget *control = findControl(form, entry[TControlInfo::Name]))
        adjust(*control, entry, extensions);
    else if (entry[TControlInfo::New])
        create(entry, extensions);
}

void AddonControls::create(const TControlInfo &entry, const QString &extensions) {
    QWidget *const parent = parentOf(entry);
    QWidget *const control = createControl(entry, form.objectName(), parent ? *parent : form);
    if (!control)
        return;
    // Later loads, refreshes and requests find the control by this name alone.
    control->setObjectName(entry[TControlInfo::Name]);
    form.watchControls(*control);
    const ControlExtensions ext(extensions);
    ext.applyFont(*control);
    if (entry[TControlInfo::CType].toLower() != u"radiogroup")
        setCaptionOfControl(*control, entry[TControlInfo::Caption]);
    if (auto *label = qobject_cast<QLabel *>(control)) {
        // Wrapping changes the size that a label works out for itself, so it is set before
        // adjustSize.
        label->setWordWrap(ext.wrapsWords());
        label->adjustSize();
    }
    placeAs(*control, entry, form.Zoom());
    fitToCaption(*control);
    // The count includes the new page. With three pages the indexes 0 to 2 move it, and any other
    // leaves it where it was added.
    if (QTabWidget *pages = pagesOf(*control);
        pages && ext.pageIndex() >= 0 && ext.pageIndex() < pages->count())
        pages->tabBar()->moveTab(pages->indexOf(control), ext.pageIndex());
    if (auto *button = dynamic_cast<TRButton *>(control); button && !ext.clickScript().isEmpty()) {
        // The script has to be stored on the button, since a click runs nothing here: it sends the
        // main window a message with the button as its parameter.
        button->SQL = ext.clickScript();
        button->OnClick = [button](QObject &) {
            sendWindowMessage(MainVar::MainFormHandle, runScriptMessage, asParameter(*button));
        };
    }
    // Only the mark of the database hides a new control; with any other value of Visible it is
    // shown.
    entry[TControlInfo::Visible] == hiddenByDatabase ? hideFromUser(*control) : setSeen(*control, true);
}

void AddonControls::adjust(QWidget &control, const TControlInfo &entry, const QString &extensions) {
    const QString caption = entry[TControlInfo::Caption], type = entry[TControlInfo::CType];
    // The parent comes first, because the position of a widget counts from its parent.
    moveToParent(control, entry);
    placeAs(control, entry, form.Zoom());
    // The table holds the beginning of a long caption, which stays whole unless it was changed.
    if (!caption.isEmpty() && caption != asStored(textOfControl(control), TControlInfo::Caption))
        setCaptionOfControl(control, caption);
    const ControlExtensions ext(extensions);
    // Wrapping is only ever switched on here, so a label designed to wrap keeps doing so without
    // the extension.
    if (auto *label = qobject_cast<QLabel *>(&control); label && ext.wrapsWords())
        label->setWordWrap(true);
    if (hasFontSection(type))
        ext.applyFont(control);
    fitToCaption(control);
    setStateAs(control, entry);
    // Comes after setStateAs, so that hiding by the database has the last word over the state.
    if (entry[TControlInfo::Visible] == hiddenByDatabase)
        hideFromUser(control);
}

// Creates nothing: entries without a control are skipped. The table is opened anew and the told
// states are taken back first, for the same reason as in GetAddonControls.
void AddonControls::RefreshAddonControls(bool _Pos) {
    table = ControlTable::ofWindow(form.objectName());
    if (!table)
        return;
    toldStates[form.objectName()].takeBack(*table);
    for (int place = 0; place <= ControlTable::MAXCONTROLS; ++place) {
        const TControlInfo entry = (*table)[place];
        QWidget *const control =
            entry.isFree() ? nullptr : findControl(form, entry[TControlInfo::Name], true);
        if (!control)
            continue;
        // State and place are separate passes. The second leaves out controls that the database
        // hides, which stay with their present parent and position.
        if (!_Pos) {
            setStateAs(*control, entry);
        } else if (entry[TControlInfo::Visible] != hiddenByDatabase) {
            moveToParent(*control, entry);
            placeAs(*control, entry, form.Zoom());
        }
    }
}

void AddonControls::RefreshAddonMenus() {
    table = ControlTable::ofWindow(form.objectName());
    if (!table)
        return;
    // Rows are read again for this one window; for others the entries already in the table are
    // used.
    if (form.objectName() == u"PMainF")
        loadRows(u" AND [CType]='menu'");
    for (int place = 0; place <= ControlTable::MAXCONTROLS; ++place) {
        const TControlInfo entry = (*table)[place];
        if (entry.isFree() || entry[TControlInfo::CType] != u"menu" || entry[TControlInfo::New])
            continue;
        // Menu items are actions and not widgets, so apply, which works on a QWidget, does not
        // serve for them.
        if (auto *item = form.findChild<QAction *>(entry[TControlInfo::Name])) {
            item->setText(entry[TControlInfo::Caption]);
            item->setVisible(isShown(entry));
        }
    }
}

// --- Requests of add-ons, which the host passes on

// A window whose own entries are off hasn't opened the table, but is asked all the same.
std::optional<TControlInfo> AddonControls::chosenEntry() {
    // Once opened, the table is kept for later requests. The result is empty both without a table
    // and when it has no entry named MainVar::mainCName.
    if (!table)
        table = ControlTable::ofWindow(form.objectName());
    return table ? table->find(MainVar::mainCName) : std::nullopt;
}

// The add-on waits for the answer. About what can't be asked, such as a label, it is empty.
void AddonControls::readControl(int what) {
    const auto entry = chosenEntry();
    // Without an entry there is no place for an answer, so Result is not announced either.
    if (!entry)
        return;
    QWidget *const control = findControl(form, MainVar::mainCName, true);
    if (control)
        toldStates[form.objectName()].tell(*entry, [&] { tellState(*control, *entry); });
    if (what == textValue)
        entry->set(TControlInfo::Text, control ? textOfControl(*control) : QString());
    else if (what == integerValue)
        entry->set(TControlInfo::IntVal, control ? integerOfControl(*control) : 0);
    else if (what == flagValue)
        entry->set(TControlInfo::IntVal, control && isControlChecked(*control));
    else if (what == floatValue)
        entry->set(TControlInfo::FloatVal, control ? numberOfControl(*control) : 0);
    // Result has to come last: an add-on that waits for it may read the value as soon as it is
    // set.
    entry->announce(TControlInfo::Result, true);
}

void AddonControls::tellState(const QWidget &control, const TControlInfo &entry) const {
    // Entries hold sizes without zoom. At a zoom of 1.5 a width of 150 pixels is told as 100, and
    // one of 100 as 67 after rounding.
    const auto withoutZoom = [this](int pixels) { return nearestInt(pixels / form.Zoom()); };
    entry.set(TControlInfo::Parent, parentControl(control)->objectName());
    entry.set(TControlInfo::L, withoutZoom(control.x()));
    entry.set(TControlInfo::T, withoutZoom(control.y()));
    entry.set(TControlInfo::W, withoutZoom(control.width()));
    entry.set(TControlInfo::H, withoutZoom(control.height()));
    entry.set(TControlInfo::Enabled, control.isEnabled());
    entry.set(TControlInfo::Visible, isSeen(control));
}

void AddonControls::writeControl(int what) {
    const auto entry = chosenEntry();
    QWidget *const control = entry ? findControl(form, MainVar::mainCName, true) : nullptr;
    if (!control)
        return;
    switch (what) {
    case textValue:
        setTextOfControl(*control, (*entry)[TControlInfo::Text]);
        break;
    case integerValue:
        setIntegerOfControl(*control, (*entry)[TControlInfo::IntVal]);
        break;
    case flagValue:
        // Zero and negative numbers both clear the check.
        setControlChecked(*control, (*entry)[TControlInfo::IntVal] > 0);
        break;
    case floatValue:
        setNumberOfControl(*control, (*entry)[TControlInfo::FloatVal]);
        break;
    case positionValue:
        toldStates[form.objectName()].keepPlace(*entry);
        // A place or a state is not a value of the row, so these two cases return before
        // enterIntoRow.
        return control->setGeometry(placeOf(*entry, form.Zoom()));
    case stateValue:
        toldStates[form.objectName()].keepState(*entry);
        return setStateAs(*control, *entry);
    default:
        return;
    }
    // Reached only for text, integer, flag and float, the kinds that change what the control
    // contains.
    enterIntoRow(*control);
}

// --- Notices

void AddonControls::SendControlMessage(const QString &control, int event, int WParam, int LParam,
                                       const QString &SParam) {
    for (const MainVar::TAddon &addon : MainVar::mainAddon) {
        // Each add-on has a queue of its own, named after its Exe. Where none can be opened, the
        // add-on is passed over without waiting.
        const auto queue = MessageQueue::open(MainVar::mainAddonPrefix + addon.Exe + u"ControlMessage"_s);
        if (!queue)
            continue;
        const TControlMsg notice{form.objectName(), control, event, WParam, LParam, SParam};
        constexpr int rounds = 200; // a second
        // The calling thread waits here, 200 times 5 ms at the most for each add-on: three with
        // full queues hold up the window for about three seconds. After that the notice is dropped
        // for that add-on.
        for (int round = 0; round < rounds && !queue->put(notice); ++round)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

// Also called by reshown, so an add-on may get formShown several times before one formClosed.
void AddonControls::showing() { SendControlMessage(form.objectName(), formShown); }
void AddonControls::closed() { SendControlMessage(form.objectName(), formClosed); }
