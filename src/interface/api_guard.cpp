#include "interface/api_guard.h"

#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace RApi {

QString InExport::operator()(const QString &text) const {
    QStringList arguments;
    if (handle)
        arguments += QString::number(*handle);
    if (argument)
        arguments += argument->toString();
    return arguments.isEmpty() ? u"%1 (%2)"_s.arg(text, name)
                               : u"%1 (%2(%3))"_s.arg(text, name, arguments.join(u','));
}

QString Described::operator()(const QString &text) const {
    return u"%1 (%2)"_s.arg(description, reasonLeftByRule(text));
}

QString textOfCaughtFailure() {
    try {
        throw;
    } catch (const Exception &failure) {
        return failure.message();
    } catch (const std::exception &failure) {
        return QString::fromUtf8(failure.what());
    } catch (...) {
        return u"Nieznany błąd"_s;
    }
}

} // namespace RApi
