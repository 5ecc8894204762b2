#include "main/footer.h"

#include "foundation/main_var.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

QString Footer(fooOps mode) {
    if (mode == fooDruk)
        return u"Druk: %1 %2, %3"_s.arg(mainProgramName, mainProgramVer, mainHTTPAddr);
    const TDateTime moment = now();
    return u"Data: %1 Czas: %2"_s.arg(dateToStr(moment), timeToStr(moment));
}
