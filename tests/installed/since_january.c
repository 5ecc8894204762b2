/* The people of docs/taking_over.md, in a firm that has paid them here since January. */
int32_t firms = OpenTable(u"FIRMY", 0);
must(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Od stycznia") && TablePost(firms));
must(ConnectDaneX(GetTableFieldAsInteger(firms, u"X_I")));
int32_t registers = OpenTable(u"REJESTRY LIST PŁAC", 0);
must(TableInsert(registers) && SetTableFieldAsString(registers, u"Nazwa", u"Płace") && TablePost(registers));

for (int i = 0; i < everybody; ++i)
    hire(i);
goTo(u"Zięba");
keepLastYearsLeave(5);
goTo(u"Dudek");
owe(u"01-01-2025", 14000, 0, 2000, 20);
payMonths(1, 4);

goTo(u"Sowa");
enterNote(u"12-05-2025", u"21-05-2025", 0);
goTo(u"Zięba");
enterLeave(u"05-05-2025", u"09-05-2025", 1);
payMonths(5, 6);

goTo(u"Żuk");
enterNote(u"23-06-2025", u"27-06-2025", 0);
workUntilDecember();
