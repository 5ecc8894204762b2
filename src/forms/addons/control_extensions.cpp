/*
 * Picks settings out of the marked text that belongs to a control and puts the font among them
 * onto the widget. A named section is cut out first and its lines are then searched by key, while
 * the page index is looked up in the whole text. Nothing is cached, so each call searches the text
 * anew.
 */
#include "forms/addons/control_extensions.h"

#include "forms/control.h"
#include "forms/stored_colour.h"
#include "foundation/lib_general.h"
#include "foundation/lib_screen.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QString valueOf(const QString &lines, QStringView key) {
    const QRegularExpression line(u"^%1=(.*)$"_s.arg(key), QRegularExpression::MultilineOption);
    return line.match(lines).captured(1).trimmed();
}

} // namespace

QString ControlExtensions::section(QStringView name) const {
    const QString begin = u"[[%1 begin]]"_s.arg(name), end = u"[[%1 end]]"_s.arg(name);
    const qsizetype from = text.indexOf(begin), to = text.indexOf(end);
    if (from < 0 || to < from)
        return {};
    return text.sliced(from + begin.size(), to - from - begin.size()).replace(storedApostrophe, u'\'');
}

int ControlExtensions::pageIndex() const {
    bool isNumber = false;
    const int index = valueOf(text, u"PageIndex").toInt(&isNumber);
    // toInt gives 0 for a missing line as well as for "0", so the flag has to tell page 0 from
    // none.
    return isNumber ? index : -1;
}

void ControlExtensions::applyFont(QWidget &control) const {
    const QString chosen = section(u"Font");
    if (chosen.isEmpty())
        return;
    QFont font = control.font();
    // Bold is only ever added: a control that is bold already stays so with "Bold=0".
    font.setBold(font.bold() || valueOf(chosen, u"Bold") == u"1");
    if (const int size = valueOf(chosen, u"Size").toInt(); size > 0) {
        font.setPointSize(Lib::Spp(size));
        setTag(control, tagOf(control) | fontSizeOfTheUser);
    }
    control.setFont(font);
    if (const QString colour = valueOf(chosen, u"Color"); !colour.isEmpty()) {
        QPalette palette = control.palette();
        const QColor ink = storedColour(ColorNameToColor(colour));
        palette.setColor(QPalette::WindowText, ink);
        palette.setColor(QPalette::ButtonText, ink);
        control.setPalette(palette);
    }
}
