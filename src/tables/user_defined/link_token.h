#pragma once

#include <QString>

// What a link in a workflow mail tells the web application that carries the step out: whose row it is about
// and what to set there, as items "key[[[value]]]". The key names and their order are the web application's.
class LinkToken {
public:
    // A value can't add items of its own.
    void add(const QString &key, const QString &value);
    void addScrambled(const QString &key, const QString &value);

    // With its checksum behind it, and made of letters and digits only.
    QString encoded() const;

private:
    QString items;
};
