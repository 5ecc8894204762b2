#pragma once

#include <QStringView>

#include <initializer_list>

// Columns of BANKACC that only sibling programs fill. This one makes them and leaves them alone.
inline constexpr std::initializer_list<QStringView> accountColumnsOfSiblings = {
    u"X_IWaluta",          u"Aktywny",      u"Pierwszy",        u"Wmiesiacu",  u"Wroku",       u"X_IRejestru",
    u"X_IKonta",           u"PozwolNaLuki", u"Makieta",         u"Swift",      u"Prefix",      u"Uklad",
    u"KontoMoznaZmieniac", u"KontoStatus",  u"DivideIntoUsers", u"X_IKontaFK", u"X_SystemImp", u"NIP2Status"};
