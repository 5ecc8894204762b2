#include "main/server_answers.h"

using namespace Qt::StringLiterals;

namespace {

class PayFunctions : public ServerAnswers {
protected:
    static void addComponents() {
        onCommon(
            u"SET IDENTITY_INSERT SKLADNIK ON; INSERT INTO SKLADNIK (X_I, Nazwa) "
            u"VALUES (901,'Płaca próbna'), (902,'Premia próbna'), (903,'Inny'); SET IDENTITY_INSERT SKLADNIK OFF"_s);
    }
};

} // namespace

TEST_F(PayFunctions, ListsAreChosenByOneOfThreeDates) {
    addComponents();
    onCommon(u"INSERT INTO POLASYS (X_I, Nazwa) VALUES (901,'Netto próbne')"_s);
    onCompany(uR"(
        DELETE FROM REJESTR
        SET IDENTITY_INSERT REJESTR ON
        INSERT INTO REJESTR (X_I, Rodzaj) VALUES (1,0), (2,1), (3,2), (4,3)
        INSERT INTO LISTA (X_IRejestr, Data_wyplaty, Od, Do, X_Data_kartoteki, Kartoteka_z_roku, Kartoteka_z_miesiaca)
        VALUES (1,'20210310','20210201','20210228','20201201',2020,12),
               (2,'20210410','20210301','20210331','20210201',2021,2),
               (3,'20210510','20210301','20210430','20210301',2021,3), (4,NULL,NULL,NULL,NULL,2021,3)
        INSERT INTO NPOZLIST (X_ILista, X_IZatrudnienie) VALUES (1,1), (2,1), (3,1), (1,2)
        INSERT INTO POZLSKL (X_I_POZL, X_I_SKL, WZ, WW)
        VALUES (1,901,10,1.01), (2,901,20,2), (3,901,40,4), (4,901,80,8), (1,902,160,16)
        INSERT INTO POZLSYS (X_I_POZL, X_I_SYS, WW) VALUES (1,901,100), (2,901,200), (3,901,400))"_s);
    const QString march = u"1,'20210301','20210331'"_s;
    expect({
        {u"dbo.fn_LP_DSkl(%1), dbo.fn_LP_WSkl(%1), dbo.fn_LP_KSkl(%1)"_s.arg(u"'płaca próbna',"_s + march),
         u"1.01|2|4"},
        {u"dbo.fn_LP_DSys(%1), dbo.fn_LP_WSys(%1), dbo.fn_LP_KSys(%1)"_s.arg(u"'Netto próbne',"_s + march),
         u"100|200|400"},
        {u"dbo.fn_LP_Skl(0,0,%1), dbo.fn_LP_Skl(0,1,%1), dbo.fn_LP_Skl(1,2,%1), dbo.fn_LP_Skl(0,3,%1)"_s.arg(
             u"'Płaca próbna',"_s + march),
         u"10|20|4|0"},
        {u"dbo.fn_LP_DSkl('Płaca próbna',1,'20210410',0), dbo.fn_LP_DSkl('Nieznany',1,0,0)", u"6|0"},
        {u"dbo.fn_LP_Okres_Wynagr(X_I,0), dbo.fn_LP_Okres_Wynagr(X_I,1), dbo.fn_LP_Okres_Wynagr(X_I,2) "
         u"FROM LISTA ORDER BY X_I",
         u"2020|12|NULL; 2021|3|NULL; 2021|5|NULL; NULL|NULL|NULL"},
    });
}

TEST_F(PayFunctions, TheTaxOfABenefitGoesByItsStartOrItsPosition) {
    onCompany(uR"(
        INSERT INTO NPOZLIST (ProgPodat) VALUES (1), (2), (3), (0)
        INSERT INTO KART_ZAS (X_I, R_NIEOB, OKRES_OD, X_I_POZ_L_WD, ZAS_BRUTTO)
        VALUES (1,0,'20081231',NULL,1000), (2,0,'20090101',0,1000), (3,0,'20090101',1,1025), (4,0,'20090101',2,1000),
               (5,0,'20090101',3,1000), (6,0,'20090101',4,1000), (7,18,'20090101',4,1000), (8,NULL,'20090101',0,1000))"_s);
    expect(
        {{u"dbo.fn_KZ_Zal_Podat(X_I) FROM KART_ZAS ORDER BY X_I", u"190; 180; 185; 300; 400; NULL; 0; 0"}});
}

TEST_F(PayFunctions, ContractsGiveTheirComponentsAndFractions) {
    addComponents();
    onCompany(uR"(
        INSERT INTO HISTORIA (Od, Do) VALUES ('20240416','20240531')
        INSERT INTO UMPRACA (X_IAktZatrudnienie, OkresOd, OkresDo, Etat_licznik, Etat_mianownik)
        VALUES (1,'20240416','20240531',1,2), (1,'20240601',NULL,1,0)
        UPDATE UMPRACA SET X_ISkl01=901, X_01Zadany=1, X_01Wyliczony=4300.5, X_ISkl02=0, X_ISkl10=901, X_10Wyliczony=7,
                           X_ISkl20=902, X_20Zadany=12.5, X_20Wyliczony=500
        WHERE X_I=1)"_s);
    expect({
        {u"dbo.fn_ANG_Skl(1,'Płaca próbna',1), dbo.fn_ANG_Skl(0,'Premia próbna',1), "
         u"dbo.fn_ANG_Skl(2,'Premia próbna',1), dbo.fn_ANG_Skl(1,'Inny',1), dbo.fn_ANG_Skl(1,'Nieznany',1)",
         u"4300.5|12.5|500|0|0"},
        {u"dbo.fn_UP_Wynagr(1), dbo.fn_UP_Wynagr(2)",
         u"\r\n- Płaca próbna: 4300.50 \r\n- Płaca próbna: 7.00 |"},
        {u"dbo.fn_ANG_Zatr(0,1,1,15,4,2024), dbo.fn_ANG_Zatr(0,1,1,16,4,2024), "
         u"dbo.fn_ANG_Zatr(0,0,1,16,4,2024), "
         u"dbo.fn_ANG_Zatr(0,0,1,31,4,2024), dbo.fn_ANG_Zatr(0,0,1,1,6,2024)",
         u"0|0.5|1|0|0"},
        {u"dbo.fn_ANG_SrZatr(0,1,1,4,2024), dbo.fn_ANG_SrZatr(1,0,1,4,2024), "
         u"dbo.fn_ANG_SrZatr(1,0,1,5,2024), "
         u"dbo.fn_ANG_SrZatr(-1,1,1,5,2024), dbo.fn_ANG_SrZatr(0,1,1,0,0)",
         u"0.25|1|0|0.5|0"},
    });
}

TEST_F(PayFunctions, AUnitOnADateComesFromTheHistory) {
    onCompany(uR"(
        DELETE FROM DZIAL
        SET IDENTITY_INSERT DZIAL ON
        INSERT INTO DZIAL (X_I, X_J) VALUES (1,10), (2,20), (3,30), (5,50)
        INSERT INTO HISTORIA (X_IDzial, X_IOddzial, X_IZespol, X_IJednostka) VALUES (1,2,3,0)
        INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, Od, Do, [Value])
        VALUES ('HISTORIA','X_IDzial',1,NULL,'20231231','4'), ('HISTORIA','X_IDzial',1,'20230101','20231231','5'),
               ('HISTORIA','X_IOddzial',1,NULL,NULL,'0'), ('HISTORIA','X_IJednostka',1,'20230101',NULL,'2'),
               ('HISTORIA','X_IZespol',2,NULL,NULL,'5'))"_s);
    const QString units = u"dbo.fn_X_%1Dzial(1,%2), dbo.fn_X_%1Oddzial(1,%2), dbo.fn_X_%1Zespol(1,%2), "
                          u"dbo.fn_X_%1Jednostka(1,%2)"_s;
    expect({
        {units.arg(u"I", u"0"), u"1|2|3|0"},
        {units.arg(u"I", u"'20221231'"), u"4|2|3|0"},
        {units.arg(u"I", u"'20231231'"), u"5|2|3|2"},
        {units.arg(u"J", u"0"), u"10|20|30|NULL"},
        {units.arg(u"J", u"'20231231'"), u"50|20|30|20"},
    });
}

TEST_F(PayFunctions, ASuperiorIsNamedOrTheHeadOfTheDepartment) {
    // Anna answers to Jan, Jan to Ewa as the head of his department, Ewa to Olga likewise.
    onCompany(uR"(
        DELETE FROM DZIAL
        SET IDENTITY_INSERT DZIAL ON
        INSERT INTO DZIAL (X_I, X_IPracownika) VALUES (1,3), (2,4)
        INSERT INTO PRACOWNK (Nazwisko, Imie) VALUES ('Bąk','Anna'), ('Kos','Jan'), ('Lis','Ewa'), ('Żuk','Olga')
        INSERT INTO HISTORIA (X_IPracownik, X_IPrzelozony, X_IDzial, AktZatrudnienie, X_Default, Email_sluzb)
        VALUES (1,2,1,1,1,NULL), (2,0,1,1,1,'jan@firma'), (3,NULL,2,1,1,''), (4,0,0,1,1,''), (2,4,0,1,0,'inny@firma')
        INSERT INTO ADRES (X_IPracownik, K_E_mail) VALUES (2,'jan@dom'), (3,'ewa@dom'))"_s);
    const auto forms = [](QStringView who, const QList<int> &modes) {
        QStringList calls;
        for (const int mode : modes)
            calls += u"dbo.fn_Przelozony(%1,%2)"_s.arg(who).arg(mode);
        return calls.join(u',');
    };
    expect({
        {forms(u"1,0", {0, 1, 2, 3, 8}), u"|Bąk Anna|pracownik|pracownika|"},
        {forms(u"1,1", {4, 5, 6, 7}),
         u"Kos Jan (jan@firma)|Kos Jan (przełożony)|przełożonego (Kos Jan)|przełożonego (jan@firma)"},
        {forms(u"1,2", {0, 2}), u"ewa@dom|kierownik działu przełożonego"},
        {forms(u"2,2", {1, 3}), u"Żuk Olga|kierownika działu kierownika d"},
        {forms(u"3,2", {5}), u"Żuk Olga (kierownik działu)"},
        {forms(u"4,1", {1, 4}), u"| ()"},
    });
}
