#include "forms/remote/remote_lists.h"

#include "forms/addons/control_values.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/directory_edit.h"
#include "forms/controls/file_name_edit.h"
#include "forms/data/db_grid.h"
#include "forms/data/lookup_combo_box.h"
#include "forms/remote/descriptions.h"
#include "forms/remote/live_control.h"
#include "forms/remote/remote_input.h"
#include "forms/remote/remote_messages.h"
#include "forms/remote/remote_view.h"
#include "foundation/main_var.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QAction>
#include <QApplication>
#include <QMenuBar>

#include <map>

namespace {

constexpr int withSelectionWindow = 2; // the Tag of a combo box that has one

// Texts on their way to a window. An address could come from anywhere.
std::map<qint64, QString> &textsOnTheWay() {
    static std::map<qint64, QString> texts;
    return texts;
}

void takeText(QLineEdit *edit, qint64 parameter) {
    if (const auto text = textsOnTheWay().extract(parameter); text && edit)
        edit->setText(edit->text() + text.mapped());
}

// What a host asks for is done only where people could do it themselves.
bool isOpenToPeople(const QLineEdit &edit) { return edit.isEnabled() && !edit.isReadOnly(); }

QAction *findCommand(const QWidget &menu, int command) {
    for (QAction *item : menu.actions()) {
        if (item->isVisible() && commandOf(*item) == command)
            return item;
        if (const QMenu *below = item->menu())
            if (QAction *found = findCommand(*below, command))
                return found;
    }
    return nullptr;
}

// The editor of the current cell.
QComboBox *openListOf(const TRDBGrid &grid) {
    for (QComboBox *list : grid.findChildren<QComboBox *>())
        if (!list->isHidden())
            return list;
    return nullptr;
}

} // namespace

qint64 asParameter(const QString &text) {
    static qint64 last = 0;
    textsOnTheWay()[++last] = text;
    return last;
}

RemoteLists::RemoteLists(TXForm &form, RemoteView &view, RemoteInput &input)
    : form(form), view(view), input(input) {
    bindRequests();
    bindChoices();
}

void RemoteLists::bindRequests() {
    const auto onControl = [this]<typename Control>(int message, void (RemoteLists::*send)(Control &)) {
        view.answer(message, [this, send](qint64 control, qint64) {
            if (auto *const asking = liveControl<Control>(form, control))
                (this->*send)(*asking);
        });
    };
    onControl(publishMenuMessage, &RemoteLists::SendPopupMenuImage);
    onControl(publishComboMessage, &RemoteLists::SendComboImage);
    onControl(publishDateMessage, &RemoteLists::SendDateImage);
    for (const int message : {dropDataListMessage, dropPickListMessage})
        view.answer(message, [this, message](qint64 column, qint64 control) {
            if (auto *const grid = liveControl<TRDBGrid>(form, control))
                SendColumnImage(*grid, int(column), message == dropDataListMessage);
        });
    view.answer(publishFileNameMessage, [this](qint64 control, qint64) {
        if (auto *const edit = liveControl<TFileNameEdit>(form, control)) {
            LastFileNameEdit = edit;
            askForFile(FormNews::fileWanted, *edit, edit->Filter);
        }
    });
    view.answer(publishFolderMessage, [this](qint64 control, qint64) {
        if (auto *const edit = liveControl<TDirectoryEdit>(form, control)) {
            LastDirectoryEdit = edit;
            askForFile(FormNews::folderWanted, *edit, {});
        }
    });
}

void RemoteLists::bindChoices() {
    view.answer(commandChosen,
                [this](qint64 command, qint64 mainMenu) { VCCommand(int(command & 0xFFFF), mainMenu == 1); });
    view.answer(itemChosen, [this](qint64 item, qint64) { VCCmbCloseUp(int(item)); });
    view.answer(dateChosen, [this](qint64 day, qint64) { VCDateAccept(int(day)); });
    view.answer(fileNameChosen, [this](qint64 text, qint64) { takeText(LastFileNameEdit, text); });
    view.answer(folderChosen, [this](qint64 text, qint64) { takeText(LastDirectoryEdit, text); });
    view.answer(choiceMade, [this](qint64 control, qint64) {
        const bool closesUp = LastCombo && tagOf(*LastCombo) == withSelectionWindow;
        if (auto *const combo = liveControl<TRComboBox>(form, control)) {
            enterIntoRow(*combo);
            (closesUp ? combo->OnCloseUp : combo->OnChange).happen(*combo);
        } else if (auto *const lookup = liveControl<TRDBLookupComboBox>(form, control))
            lookup->CloseUp();
    });
    view.answer(selectionWindowWanted, [this](qint64, qint64) {
        auto *const lookup = dynamic_cast<TRDBLookupComboBox *>(LastCombo.get());
        if (lookup && lookup->isEnabled() && tagOf(*lookup) == withSelectionWindow)
            lookup->ShowComboWindow();
    });
    view.answer(recordChosen, [this](qint64 control, qint64 key) {
        if (auto *const lookup = liveControl<TRDBLookupComboBox>(form, control); lookup && key > 0)
            lookup->take(int(key));
    });
}

QRect RemoteLists::placeOf(const QWidget &control) const {
    return {control.mapTo(&form, QPoint()), control.size()};
}

// --- To the host

void RemoteLists::SendPopupMenuImage(QWidget &menu) {
    LastMenu = &menu;
    view.SendFormData(asPayload(describeMenu(menu)), FormNews::menu,
                      {.place = {form.mapToGlobal(input.mouse), QSize(0, 0)}});
}

void RemoteLists::SendComboImage(QWidget &control) {
    LastCombo = &control;
    LastColumn = nullptr;
    const bool isLookup = dynamic_cast<TRDBLookupComboBox *>(&control);
    QStringList description;
    if (isLookup || dynamic_cast<TRComboBox *>(&control)) {
        setTag(control, isLookup ? withSelectionWindow : 0);
        description = describeCombo(static_cast<QComboBox &>(control));
    }
    view.SendFormData(asPayload(description), FormNews::list, {.place = placeOf(control)});
}

void RemoteLists::SendColumnImage(TRDBGrid &grid, int column, bool isDataList) {
    LastColumn = openListOf(grid);
    LastCombo = nullptr;
    const TField *const field = grid.FieldOf(column);
    if (!LastColumn || !field)
        return;
    grid.Columns[size_t(column)].Tag = isDataList;
    constexpr QPoint intoCell(2, -2);
    constexpr int height = 18;
    const QRect cell = grid.CellRect(column + TRDBGrid::IndicatorOffset, grid.Row());
    view.SendFormData(
        asPayload(isDataList ? describeLookup(*field, *LastColumn) : describePickList(*LastColumn)),
        FormNews::list,
        {.place = {grid.viewport()->mapTo(&form, cell.topLeft() + intoCell),
                   QSize(cell.width(), nearestInt(height * MainVar::mainMagnifier))}});
}

void RemoteLists::SendDateImage(TRDateTimePicker &picker) {
    LastDate = &picker;
    view.SendFormData(asPayload(describeDate(picker)), FormNews::date, {.place = placeOf(picker)});
}

void RemoteLists::askForFile(FormNews news, QLineEdit &edit, const QString &filter) {
    if (!isOpenToPeople(edit))
        return;
    constexpr int border = 2;
    const int aside = edit.hasFrame() ? border : 0;
    const QRect place = placeOf(edit);
    view.SendFormInfo(news, {.place = {place.topLeft() - QPoint(aside, aside), place.size()},
                             .caption = filter,
                             .name = edit.objectName(),
                             .x = identityOf(edit)});
    edit.clear();
}

// --- What people chose there

void RemoteLists::VCCommand(int command, bool isOfMainMenu) {
    const QWidget *const menu = isOfMainMenu ? form.findChild<QMenuBar *>() : LastMenu.get();
    QAction *const item = menu ? findCommand(*menu, command) : nullptr;
    if (!item || !item->isEnabled())
        return;
    if (auto *const open = qobject_cast<QMenu *>(QApplication::activePopupWidget()))
        open->close();
    item->trigger();
}

// As if it had been chosen in the cell's own list, which went with its row if that was left meanwhile.
void RemoteLists::chooseInColumn(int item) {
    if (LastColumn->isHidden() || item < 0 || item >= LastColumn->count())
        return;
    LastColumn->setCurrentIndex(item);
    Q_EMIT LastColumn->activated(item);
    view.requestImage();
}

void RemoteLists::VCCmbCloseUp(int item) {
    if (LastColumn)
        return chooseInColumn(item);
    auto *const combo = qobject_cast<QComboBox *>(LastCombo.get());
    if (!combo || !combo->view()->isVisible())
        return;
    {
        const QSignalBlocker quiet(combo); // the choice is told once, below
        combo->setCurrentIndex(item);
    }
    input.VirtualMouseClick(*combo);
    combo->hidePopup();
    sendWindowMessage(handleOf(form), choiceMade, asParameter(*combo));
    view.requestImage(combo);
}

void RemoteLists::VCDateAccept(int day) {
    auto *const picker = dynamic_cast<TRDateTimePicker *>(LastDate.get());
    if (!picker || !isOpenToPeople(*picker))
        return;
    picker->SetDateTime(day);
    picker->OnChange.happen(*picker);
    input.VirtualMouseClick(*picker);
    view.requestImage(picker);
}
