#include "forms/translations.h"

#include "forms/addons/control_values.h"
#include "forms/control_tree.h"
#include "forms/controls/button.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/radio_group.h"
#include "forms/data/db_grid.h"
#include "forms/data/db_navigator.h"
#include "forms/form_texts.h"
#include "forms/label_captions.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/translate.h"
#include "platform/system/finally.h"

#include <QAction>
#include <QApplication>
#include <QCheckBox>
#include <QLabel>
#include <QLineEdit>
#include <QTabWidget>
#include <QTableWidget>

using namespace Qt::StringLiterals;

namespace {

constexpr int polish = 0, english = 1, lastLanguage = 5;

// These choose their texts by themselves.
constexpr QStringView withOwnTexts[] = {u"frmLangSet", u"frmInfo",    u"frmWarning",
                                        u"frmError",   u"frmConfirm", u"DetailErrF"};
// Lists of what users have entered.
constexpr QStringView listsOfNames[] = {u"cmbOdOdzialu", u"cmbDoOdzialu", u"cmbOdDzialu", u"cmbDoDzialu",
                                        u"cmbOdZespolu", u"cmbDoZespolu", u"cmbGrupa",    u"NazwaZbiorowki"};

// --- What controls show. Each kind has its texts on lines of their own.

struct TabSheet {
    QTabWidget &pages;
    int page;
};

// Line by line, what was shown and what takes its place.
struct Change {
    QStringList from, to;
    bool isBack = false; // to the designed text
    QString line(qsizetype number) const { return to.value(number); }
    QString whole() const { return to.join(u'\n'); }
};

const QString lineBreak = u"\r\n"_s;

QStringList linesOf(QString text) {
    text.remove(u'\r');
    if (text.endsWith(u'\n'))
        text.chop(1);
    return text.split(u'\n');
}

QString asLines(const QStringList &lines) {
    return lines.isEmpty() ? QString() : lines.join(lineBreak) + lineBreak;
}

QList<QRadioButton *> optionsOf(const TRadioGroup &group) {
    return group.findChildren<QRadioButton *>(Qt::FindDirectChildrenOnly);
}

QString captionAndHint(const QAbstractButton &button) {
    return button.toolTip().isEmpty() ? button.text() : button.text() + lineBreak + button.toolTip();
}

void setCaptionAndHint(QAbstractButton &button, const QString &caption, const QString &hint) {
    button.setText(caption);
    button.setToolTip(hint);
}

QString textOf(const TabSheet &sheet) { return sheet.pages.tabText(sheet.page); }
void change(TabSheet &sheet, const Change &change) { sheet.pages.setTabText(sheet.page, change.whole()); }

// Labels, group boxes, radio buttons.
QString textOf(const QWidget &control) { return textOfControl(control).replace(u'\n', lineBreak); }
void change(QWidget &control, const Change &change) { setCaptionOfControl(control, change.whole()); }

QString textOf(const QCheckBox &box) { return captionAndHint(box); }
void change(QCheckBox &box, const Change &change) { setCaptionAndHint(box, change.line(0), change.line(1)); }

QString textOf(const TRButton &button) { return captionAndHint(button); }
void change(TRButton &button, const Change &change) {
    // The button that closes a window may also choose, and is called accordingly each time.
    static constexpr struct {
        QStringView caption, translation, hint;
    } closing[] = {{u"Zamknij", u"Close", u"Close window"},
                   {u"Wybierz", u"Choose", u"Choose and close window"}};
    if (MainVar::mainLanguageIde == english && !change.isBack && button.objectName() == u"ZamknijBtn")
        for (const auto &[caption, translation, hint] : closing)
            if (button.text() == caption || button.text() == translation)
                return setCaptionAndHint(button, translation.toString(), hint.toString());
    setCaptionAndHint(button, change.line(0), change.line(1));
}

QString textOf(const TRadioGroup &group) {
    QStringList lines = {group.title()};
    for (const QRadioButton *option : optionsOf(group))
        lines += option->text();
    return asLines(lines);
}
void change(TRadioGroup &group, const Change &change) {
    group.setTitle(change.line(0));
    qsizetype line = 0;
    for (QRadioButton *option : optionsOf(group))
        option->setText(change.line(++line));
}

QString textOf(const TRComboBox &combo) { return asLines(combo.Items()); }
void change(TRComboBox &combo, const Change &change) {
    if (std::ranges::count(listsOfNames, QStringView(combo.objectName())) > 0)
        return;
    const QSignalBlocker sameChoice(combo);
    for (int item = 0; item < combo.count(); ++item)
        if (combo.itemText(item) == change.from.value(item)) // else the list has been filled anew
            combo.setItemText(item, change.line(item));
}

QString textOf(const TableButtons &navigator) { return asLines(navigator.Hints()); }
void change(TableButtons &navigator, const Change &change) { navigator.InitHints(change.to); }

QString textOf(const TRDBGrid &grid) {
    QStringList labels;
    if (const TDataSet *table = grid.DataSource() ? grid.DataSource()->DataSet() : nullptr)
        for (const TField *field : table->Fields())
            labels += field->DisplayLabel();
    return asLines(labels);
}
void change(TRDBGrid &grid, const Change &change) {
    const QStringList &labels = change.isBack ? change.to : change.from; // the fields keep them
    for (int column = 0; column < int(grid.Columns.size()); ++column)
        if (const TField *field = grid.FieldOf(column)) {
            const QString title = change.line(labels.indexOf(field->DisplayLabel()));
            if (!title.isEmpty())
                grid.Columns[size_t(column)].Title = title;
        }
    grid.RefreshParams();
}

// Its first cell is the title of the first column.
QString textOf(const QTableWidget &grid) {
    const QTableWidgetItem *title = grid.horizontalHeaderItem(0);
    return title ? title->text() : QString();
}
void change(QTableWidget &grid, const Change &change) {
    if (QTableWidgetItem *title = grid.horizontalHeaderItem(0))
        title->setText(change.whole());
}

QString textOf(const QLineEdit &edit) { return edit.toolTip(); }
void change(QLineEdit &edit, const Change &change) {
    if (edit.objectName() != u"SearchEdit")
        edit.setToolTip(change.whole());
}

QString textOf(const QAction &item) { return item.isSeparator() ? QString() : item.text(); }
void change(QAction &item, const Change &change) { item.setText(change.whole()); }

// Calls the work with the component as the first of these kinds that it is.
template <typename... Kinds, typename Work>
void asOneOf(QObject &component, const Work &work) {
    const auto tryKind = [&]<typename Kind>(std::type_identity<Kind>) {
        auto *const control = dynamic_cast<Kind *>(&component);
        if (control)
            work(*control);
        return control != nullptr;
    };
    (tryKind(std::type_identity<Kinds>()) || ...);
}

template <typename Work>
void asItsKind(QObject &component, const Work &work) {
    auto *const control = qobject_cast<QWidget *>(&component);
    if (QTabWidget *pages = control ? pagesOf(*control) : nullptr) {
        TabSheet sheet{*pages, pages->indexOf(control)};
        work(sheet);
    } else
        asOneOf<TRadioGroup, QGroupBox, QLabel, QRadioButton, TRButton, QCheckBox, TRComboBox, TableButtons,
                TRDBGrid, QTableWidget, QLineEdit, QAction>(component, work);
}

// Named controls and items of menus, without those of a dialog that the form has opened.
std::vector<QObject *> componentsOf(const TXForm &form) {
    const auto formOf = [](QObject *part) {
        while (part && !dynamic_cast<TXForm *>(part))
            part = part->parent();
        return part;
    };
    std::vector<QObject *> components;
    for (QObject *part : form.findChildren<QObject *>()) {
        const auto *const widget = qobject_cast<QWidget *>(part);
        if (!part->objectName().isEmpty() && (!widget || isControl(*widget)) && formOf(part) == &form)
            components.push_back(part);
    }
    return components;
}

constexpr const char *designedTitle = "DesignedTitle";

// Without what it has got since, such as a person's name, which is nothing for translators.
QString titleOf(const TXForm &form) {
    const QString designed = form.property(designedTitle).toString();
    return designed.isEmpty() || !form.windowTitle().contains(designed) ? form.windowTitle() : designed;
}

// What has been added to the title stays. As a part of a longer word it is another text.
void changeTitle(TXForm &form, const QString &from, const QString &to) {
    QString title = form.windowTitle();
    const int found = from.isEmpty() ? -1 : int(title.indexOf(from));
    if (found >= 0 && IsBreakCharFirst(title, found) && IsBreakCharLast(title, found + int(from.size()) + 1))
        form.setWindowTitle(title.replace(found, from.size(), to));
}

} // namespace

bool isTranslated(const TXForm &form) {
    return MainVar::mainLanguageIde > polish && MainVar::mainLanguageIde <= lastLanguage &&
           canReadCommonDatabase() && std::ranges::count(withOwnTexts, QStringView(form.objectName())) == 0;
}

void CreateLanguage(TXForm &form) {
    if (!isTranslated(form))
        return;
    QApplication::setOverrideCursor(Qt::WaitCursor);
    const Finally restore([] { QApplication::restoreOverrideCursor(); });
    FormTexts texts(form);
    texts.SaveLangControl(form.objectName(), titleOf(form));
    for (QObject *component : componentsOf(form))
        asItsKind(*component, [&](const auto &control) {
            texts.SaveLangControl(component->objectName(), textOf(control));
        });
}

void ActivateLanguage(TXForm &form, bool fromSource) {
    if (!isTranslated(form))
        return;
    const FormTexts texts(form);
    const auto changeOf = [&](const QString &component) -> std::optional<Change> {
        const FormTexts::Text *const text = texts.find(component);
        if (!text || (fromSource ? text->origin.isEmpty() : text->isKept || text->native.isEmpty()))
            return {};
        const QStringList origin = linesOf(text->origin), native = linesOf(text->native);
        return fromSource ? Change{native, origin, true} : Change{origin, native};
    };
    if (const auto title = changeOf(form.objectName()))
        changeTitle(form, title->from.join(u' '), title->whole());
    for (QObject *component : componentsOf(form))
        if (const auto texts = changeOf(component->objectName()))
            asItsKind(*component, [&](auto &control) { change(control, *texts); });
}

FormLanguage::FormLanguage(TXForm &form) : FormTopic(form) {
    form.setProperty(designedTitle, form.windowTitle());
}

void FormLanguage::showing() {
    if (MainVar::mainAutoTranslate && IsInternetConnectedByLAN())
        CreateLanguage(form);
    ActivateLanguage(form);
}
