#include "forms/remote/descriptions.h"

#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "platform/dataset/dataset.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/format_date.h"

#include <QAction>
#include <QMenu>

using namespace Qt::StringLiterals;

namespace {

QString flag(bool isOn) { return isOn ? u"-1"_s : u"0"_s; }

QStringList withItems(const QString &state, const QStringList &items) {
    return QStringList{state, u"<ITEMS>"_s} << items << u"</ITEMS>"_s;
}

QStringList itemsOf(const QComboBox &combo) {
    QStringList items;
    for (int item = 0; item < combo.count(); ++item)
        items += combo.itemText(item);
    return items;
}

QString asField(QString text) { return text.replace(u';', u','); }

// Enabled, with a frame, sorted (no list here sorts itself), the style and the chosen item.
QStringList stateOf(const QComboBox &combo) {
    enum Style { dropDown = 0, dropDownList = 2 };
    return {flag(combo.isEnabled()), flag(combo.hasFrame()), flag(false),
            QString::number(combo.isEditable() ? dropDown : dropDownList),
            QString::number(combo.currentIndex())};
}

} // namespace

int commandOf(QAction &item) {
    constexpr const char *property = "Command";
    static int last = 0;
    constexpr int highest = 0xFFFF; // it comes back in 16 bits
    if (!item.property(property).isValid())
        item.setProperty(property, last = last % highest + 1);
    return item.property(property).toInt();
}

QStringList describeMenu(const QWidget &menu) {
    QStringList lines;
    for (QAction *item : menu.actions()) {
        if (!item->isVisible())
            continue;
        const QString caption = item->isSeparator() ? u"-"_s : asField(item->text());
        lines += QStringList{caption, flag(item->isEnabled()), flag(item->isChecked()),
                             QString::number(commandOf(*item))}
                     .join(u';');
        if (const QMenu *below = item->menu(); below && !below->isEmpty())
            lines << u"<SUB>"_s << describeMenu(*below) << u"</SUB>"_s;
    }
    return lines;
}

QStringList describeCombo(const QComboBox &combo) {
    return withItems((stateOf(combo) << QString::number(combo.maxVisibleItems())).join(u';'), itemsOf(combo));
}

QStringList describeItems(const QComboBox &combo) {
    return withItems(stateOf(combo).join(u';'), itemsOf(combo));
}

QStringList describeLookup(const TField &field, const QComboBox &list) {
    QStringList rows;
    for (int item = 0; item < list.count(); ++item)
        rows += asField(list.itemText(item)) + u';' + list.itemData(item).toString();
    return withItems(u"-1;-1;Lookup;2;%1"_s.arg(field.DataSet()->FieldByName(field.KeyFields).AsInteger()),
                     rows);
}

QStringList describePickList(const QComboBox &list) {
    return withItems(u"-1;-1;0;2;%1;%2"_s.arg(list.currentIndex()).arg(list.maxVisibleItems()),
                     itemsOf(list));
}

QStringList describeDate(const TRDateTimePicker &picker) {
    return {flag(picker.isEnabled()) + u';' + dateToStr(picker.DateTime())};
}

// Items are known by their lines, so none may take two.
QByteArray asPayload(const QStringList &lines) {
    QByteArray text;
    for (QString line : lines)
        text += toCodePage1250(line.replace(u"\r\n"_s, u" "_s).replace(u'\n', u' ').replace(u'\r', u' ')) +
                "\r\n";
    return text;
}
