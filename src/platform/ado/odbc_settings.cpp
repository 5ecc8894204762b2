#include "platform/ado/odbc_settings.h"

#include "platform/system/exception.h"

#include <QStringList>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// OLE DB's name and FreeTDS's of what is handed on as it is.
constexpr std::pair<QStringView, QStringView> sameMeaning[] = {
    {u"Initial Catalog", u"Database"},
    {u"Workstation ID", u"WSID"},
    {u"Application Name", u"APP"},
    {u"Packet Size", u"PacketSize"},
};

bool isOn(const QString &value) {
    return QStringList{u"true"_s, u"yes"_s, u"sspi"_s}.contains(value, Qt::CaseInsensitive);
}

// "host", "host\instance", "tcp:host,1433"; ".", "(local)" and nothing are this machine.
QStringList serverEntries(QString source) {
    if (source.startsWith(u"tcp:", Qt::CaseInsensitive))
        source.remove(0, 4);
    const QString port = source.section(u',', 1).trimmed(), address = source.section(u',', 0, 0).trimmed();
    const QString instance = address.section(u'\\', 1);
    QString host = address.section(u'\\', 0, 0);
    if (host.isEmpty() || host == u"." || host.compare(u"(local)", Qt::CaseInsensitive) == 0)
        host = u"localhost"_s;
    if (port.isEmpty() && !instance.isEmpty())
        return {odbcEntry(u"Server", host + u'\\' + instance)};
    return {odbcEntry(u"Server", host), odbcEntry(u"Port", port.isEmpty() ? u"1433"_s : port)};
}

} // namespace

// Versions of FreeTDS differ on what "}" within braces means, so a value that has one goes without braces, or
// not at all.
QString odbcEntry(QStringView name, const QString &value) {
    const bool braced = !value.contains(u'}');
    if (value.contains(QChar()) || (!braced && (value.contains(u';') || value.trimmed().startsWith(u'{'))))
        throw DatabaseError(
            u"Invalid connection string attribute: the driver cannot take this value of %1"_s.arg(name));
    return name.toString() + u'=' + (braced ? QString(u'{' + value + u'}') : value);
}

QString odbcSettings(const ConnectionString &settings) {
    // From 7.3 on a moment travels as datetime2, which equals no datetime that ends in 3 or 7 milliseconds.
    QStringList entries{u"Driver=FreeTDS;TDS_Version=7.2;ClientCharset=UTF-8;TextSize=2147483647"_s};
    entries += serverEntries(settings.value(u"Data Source"));
    for (const auto &[name, ownName] : sameMeaning)
        if (const QString value = settings.value(name); !value.isEmpty())
            entries += odbcEntry(ownName, value);
    // "request" protects the login at least, where the server can.
    entries +=
        isOn(settings.value(u"Use Encryption for Data")) ? u"Encryption=require"_s : u"Encryption=request"_s;
    if (isOn(settings.value(u"Integrated Security")))
        entries += u"Trusted_Connection=yes"_s;
    else
        entries << odbcEntry(u"UID", settings.value(u"User ID"))
                << odbcEntry(u"PWD", settings.value(u"Password"));
    return entries.join(u';') + u';';
}

} // namespace ado
