/*
 * Resets the shades of printouts by copying entries of HColor into two sets of variables and
 * building bgcolor attributes from them. The attributes are finished strings: changing an HBk
 * variable afterwards doesn't alter them.
 */
#include "foundation/pictures/print_shades.h"

#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace MainVar {

// Those of HColor, which may not exist yet.
QString HBkTable = u"#ffffff"_s, HBkLightCell = u"#ececec"_s, HBkNormalCell = u"#dcdcdc"_s,
        HBkDarkCell = u"#bcbcbc"_s;

} // namespace MainVar

using namespace MainVar;

void prepareShades() {
    mainHBkTable = HBkTable = HColor[0];
    mainHBkLightCell = HBkLightCell = HColor[1];
    mainHBkNormalCell = HBkNormalCell = HColor[2];
    mainHBkDarkCell = HBkDarkCell = HColor[3];
    // The blanks at both ends keep the attribute apart from its neighbours in a tag.
    const auto background = [](const QString &color) { return u" bgcolor=\"%1\" "_s.arg(color); };
    bgWhite = background(HColor[0]);
    bgLight = background(HBkLightCell);
    bgNormal = background(HBkNormalCell);
    bgDark = background(HBkDarkCell);
    bgBlack = background(HColor[4]);
    bgLine = background(HBkTable);
    bgLineBlack = _bgBlack;
}
