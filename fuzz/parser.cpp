// Any text is either read or refused with a DatabaseError; everything else is a fault.
#include "platform/sqlserver/syntax/parser.h"
#include "platform/system/exception.h"

extern "C" int LLVMFuzzerTestOneInput(const char *data, size_t size) {
    try {
        sqlserver::syntax::parseBatch(QString::fromUtf8(data, qsizetype(size)));
    } catch (const DatabaseError &) {
    }
    return 0;
}
