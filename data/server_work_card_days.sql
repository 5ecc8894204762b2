-- What a day of a work card holds. src/main/server_objects/script_book.h explains the form of this file.
--
-- The day codes that a card stores may be out of date, so absences are always taken from their registers. The
-- detail @Szczeg says how they are told apart: 0 by day codes, 1 by kinds of benefit (from 100) and of leave
-- (from 200), 2 by kinds of sickness alone.

-- ===== The day code of each kind of record; NULL for a kind without one

--: SicknessCode, Kind
CASE WHEN $(Kind) IN (0, 18, 20) THEN 4
     WHEN $(Kind) = 1 THEN 5
     WHEN $(Kind) = 2 THEN 6
     WHEN $(Kind) IN (3, 10) THEN 7
     WHEN $(Kind) = 4 THEN 8
     WHEN $(Kind) IN (5, 21) THEN 9
     WHEN $(Kind) = 6 THEN 10
     WHEN $(Kind) IN (7, 11, 13, 14, 15, 16, 17, 19) THEN 11
     WHEN $(Kind) = 8 THEN 23
     WHEN $(Kind) IN (9, 12) THEN 25 END

--: LeaveCode, Kind
-- Leave that was paid out (6 and 8) leaves a day of work.
CASE WHEN $(Kind) BETWEEN 0 AND 3 THEN 12 + $(Kind)
     WHEN $(Kind) IN (4, 9, 11) THEN 16
     WHEN $(Kind) = 5 THEN 24
     WHEN $(Kind) IN (6, 8) THEN 2
     WHEN $(Kind) = 7 THEN 26
     WHEN $(Kind) = 10 THEN 27 END

--: PeriodCode, Kind
CASE $(Kind) WHEN 0 THEN 18 WHEN 1 THEN 17 WHEN 2 THEN 21 WHEN 3 THEN 19 WHEN 4 THEN 20 END

-- ===== The rows of the employment @X_IHistorii; absences that touch the days from First to Last
-- Cancelled ones don't count, nor do rejected requests: the work card has a day of work there.

--: Sickness, First, Last
KART_ZAS WITH (NOLOCK)
WHERE X_I_HISTORII = @X_IHistorii AND OKRES_OD <= $(Last) AND $(First) <= OKRES_DO AND X_ZAMIEN_NA_URLOP = 0

--: Leave, First, Last
KART_URL WITH (NOLOCK)
WHERE X_I_HISTORII = @X_IHistorii AND [OD] <= $(Last) AND $(First) <= [DO] AND [STATUS] <> 2 AND ANULUJ = 0

--: Periods, First, Last
OKRESHIS WITH (NOLOCK)
WHERE X_IHistoria = @X_IHistorii AND [Od] <= $(Last) AND $(First) <= [Do] AND Anuluj = 0

--: IsHourlyLeave
([OD] = [DO] AND EKWIWALENT = 1 AND ISNULL(IL_GODZ, 0) <> 0)

--: IsOwnCard
X_I_HISTORII = @X_IHistorii AND ROK = @Rok AND MIESIAC = @Mies

--: OwnCard
NKART_PR WITH (NOLOCK) WHERE $(IsOwnCard)

--: OwnPosition
-- The row @NumGodz of the card.
NKART_PR K WITH (NOLOCK) JOIN POZKART P WITH (NOLOCK) ON P.X_I_KARTY = K.X_I
WHERE $(IsOwnCard) AND P.X_N = @NumGodz

--: IsEmployedOnDay
-- With EnableKP the card is also kept in the two further periods of the employment.
EXISTS (SELECT * FROM HISTORIA WITH (NOLOCK)
        WHERE X_I = @X_IHistorii
          AND ($(OpenPeriodHolds, [Od], [Do], @Day, @Day)
               OR EnableKP = 1 AND ($(OpenPeriodHolds, ZOd, ZDo, @Day, @Day)
                                    OR $(OpenPeriodHolds, BOd, BDo, @Day, @Day))))

-- ===== Absences

--: fn_KP_CheckNieobExt
-- Whether the absences may change how many days of the month carry the code @Rodz. After a 0 the counting
-- functions don't look at the absences day by day. It stands before the column Status of the periods is sure to
-- exist, so a rejected one only costs them that look.
CREATE FUNCTION dbo.fn_KP_CheckNieobExt (@Rodz int, @Szczeg int, @X_IHistorii int, @Mies int, @Rok int)
RETURNS bit AS
BEGIN
  IF @Mies = 0 OR @Rok = 0 RETURN 0
  DECLARE @First datetime, @Last datetime
  SELECT @First = dbo.fn_BDate(@Mies, @Rok), @Last = dbo.fn_EDate(@Mies, @Rok)

  IF @Rodz IN (0, 1, 2, 3, 99)
  BEGIN
    IF NOT EXISTS (SELECT * FROM HISTORIA WITH (NOLOCK)
                   WHERE X_I = @X_IHistorii AND $(OpenPeriodHolds, [Od], [Do], @First, @Last))
      RETURN 1
    IF @Rodz = 99 RETURN 0
    IF EXISTS (SELECT * FROM $(Sickness, @First, @Last))
       OR EXISTS (SELECT * FROM $(Leave, @First, @Last))
       OR EXISTS (SELECT * FROM $(Periods, @First, @Last))
      RETURN 1
    RETURN 0
  END

  IF EXISTS (SELECT * FROM $(Sickness, @First, @Last)
               AND (@Szczeg = 0 AND @Rodz = $(SicknessCode, R_NIEOB)
                    OR @Szczeg = 1 AND RIP_ZASILKU BETWEEN 0 AND 18 AND @Rodz = 100 + RIP_ZASILKU
                    OR @Szczeg = 1 AND RIP_ZASILKU IN (13, 14) AND @Rodz = 106
                    OR @Szczeg = 2))
    RETURN 1
  IF @Szczeg = 2 RETURN 0

  -- Never for 200, by which fn_KP_SumDP is asked for remote work.
  IF EXISTS (SELECT * FROM $(Leave, @First, @Last)
               AND (@Rodz = $(LeaveCode, R_DNIA)
                    OR @Szczeg = 1 AND R_DNIA BETWEEN 1 AND 11 AND @Rodz = 200 + R_DNIA))
    RETURN 1
  IF EXISTS (SELECT * FROM $(Periods, @First, @Last)
               AND @Rodz = $(PeriodCode, Rodzaj_nieobecnosci))
    RETURN 1
  RETURN 0
END

--: fn_KP_IsNieobExt
-- The absence of a day: 0 for none, 99 outside the employment. Sickness goes before leave and leave before the
-- other periods; within one register the highest kind wins.
CREATE FUNCTION dbo.fn_KP_IsNieobExt (@Szczeg int, @X_IHistorii int, @Dzien int, @Mies int, @Rok int)
RETURNS int AS
BEGIN
  $(FindDay)
  IF NOT $(IsEmployedOnDay)
    RETURN 99

  DECLARE @Sickness int, @Benefit int, @Leave int, @Period int, @Code int
  SELECT @Sickness = MAX(R_NIEOB), @Benefit = MAX(RIP_ZASILKU) FROM $(Sickness, @Day, @Day)
  IF @Szczeg = 2 RETURN @Sickness
  IF @Szczeg = 1 AND @Benefit BETWEEN 0 AND 18 RETURN 100 + @Benefit
  IF @Szczeg = 0
  BEGIN
    SET @Code = $(SicknessCode, @Sickness)
    IF @Code IS NOT NULL RETURN @Code
    -- Only sickness counts on a free day.
    IF NOT EXISTS (SELECT * FROM $(OwnCard)
                     AND $(DayValue, NDP, @Dzien) IN (3, 31, 32))
      RETURN 0
  END

  SELECT @Leave = MAX(R_DNIA) FROM $(Leave, @Day, @Day)
    AND NOT $(IsHourlyLeave)
  IF @Szczeg = 1 AND @Leave BETWEEN 0 AND 11 RETURN 200 + @Leave
  IF @Szczeg = 0 AND @Leave BETWEEN 0 AND 11
    RETURN $(LeaveCode, @Leave)

  SELECT @Period = MAX(Rodzaj_nieobecnosci) FROM $(Periods, @Day, @Day) AND [Status] <> 2
  RETURN ISNULL($(PeriodCode, @Period), 0)
END

--: fn_KP_IsNieob
CREATE FUNCTION dbo.fn_KP_IsNieob (@X_IHistorii int, @Dzien int, @Mies int, @Rok int) RETURNS int AS
BEGIN
  RETURN dbo.fn_KP_IsNieobExt(0, @X_IHistorii, @Dzien, @Mies, @Rok)
END

--: fn_KP_IsPZ
-- 1 on a day of remote work, 99 outside the employment.
CREATE FUNCTION dbo.fn_KP_IsPZ (@X_IHistorii int, @Dzien int, @Mies int, @Rok int) RETURNS int AS
BEGIN
  $(FindDay)
  IF NOT $(IsEmployedOnDay)
    RETURN 99
  IF EXISTS (SELECT * FROM PRACA_ZDALNA WITH (NOLOCK)
             WHERE X_IZatrudnienie = @X_IHistorii AND @Day BETWEEN PracaZdalnaOD AND PracaZdalnaDO)
    RETURN 1
  RETURN 0
END

--: fn_KP_GUrl
-- The hours of leave that was taken by the hour. Of the kinds that share a day code only the first counts.
CREATE FUNCTION [dbo].[fn_KP_GUrl] (@Rodz int, @X_IHistorii int, @Dzien int, @Mies int, @Rok int)
RETURNS float AS
BEGIN
  $(FindDay)
  DECLARE @Minutes float
  SELECT @Minutes = SUM(IL_GODZ) FROM $(Leave, @Day, @Day)
    AND $(IsHourlyLeave)
    AND R_DNIA NOT IN (8, 9, 11)
    AND @Rodz = $(LeaveCode, R_DNIA)
  RETURN ISNULL(@Minutes, 0) / 60
END

-- ===== The card's own values

--: fn_KP_DP
-- The code of a day: its absence, else what the card says.
CREATE FUNCTION dbo.fn_KP_DP (@X_IHistorii int, @Dzien int, @Mies int, @Rok int) RETURNS smallint AS
BEGIN
  $(FindDay)
  DECLARE @Code int
  SET @Code = dbo.fn_KP_IsNieob(@X_IHistorii, @Dzien, @Mies, @Rok)
  IF @Code = 0
    SELECT @Code = $(DayValue, DP, @Dzien)
    FROM $(OwnCard) AND X_I_KALENDARZA IS NOT NULL
  RETURN ISNULL(@Code, 0)
END

--: fn_KP_OpisDP
-- The abbreviation (@Opis 0) or the name (1) of a day's code.
CREATE FUNCTION dbo.fn_KP_OpisDP (@Opis int, @X_IHistorii int, @Dzien int, @Mies int, @Rok int)
RETURNS varchar(100) AS
BEGIN
  DECLARE @Code int, @Text varchar(100)
  SET @Code = dbo.fn_KP_DP(@X_IHistorii, @Dzien, @Mies, @Rok)
  SELECT @Text = CASE @Opis WHEN 0 THEN Abbreviation WHEN 1 THEN FullName END
  FROM (SELECT 2 AS Code, 'Dp' AS Abbreviation, 'dni pracy' AS FullName
        UNION ALL SELECT 3, 'De', 'delegacje'
        UNION ALL SELECT 4, 'Ch', 'chorobowe'
        UNION ALL SELECT 5, 'Cs', 'chorobowe 100%'
        UNION ALL SELECT 6, 'Cw', 'chorobowe wypadkowe'
        UNION ALL SELECT 7, 'Rh', 'rehabilitacja'
        UNION ALL SELECT 8, 'Rw', 'rehabilitacja wyp.'
        UNION ALL SELECT 9, 'Op', 'opieka n.dzieckiem'
        UNION ALL SELECT 10, 'On', 'opieka inne'
        UNION ALL SELECT 11, 'Ma', 'macierzyński/ojcowski'
        UNION ALL SELECT 12, 'Uw', 'urlop wypoczynkowy'
        UNION ALL SELECT 13, 'Uo', 'urlop okolicznościowy'
        UNION ALL SELECT 14, 'Un', 'urlop n.dzieckiem'
        UNION ALL SELECT 15, 'Ud', 'urlop dodatkowy'
        UNION ALL SELECT 16, 'Np', 'nieobecność płatna'
        UNION ALL SELECT 17, 'Wu', 'urlop wychowawczy'
        UNION ALL SELECT 18, 'Bu', 'urlop bezpłatny'
        UNION ALL SELECT 19, 'Nu', 'nieobecność uspr.'
        UNION ALL SELECT 20, 'Nn', 'nieobecność nieuspr.'
        UNION ALL SELECT 21, 'Sw', 'służba wojskowa'
        UNION ALL SELECT 23, 'Cp', 'chorobowe szpitalne'
        UNION ALL SELECT 24, 'Uc', 'urlop wyp.na żądanie'
        UNION ALL SELECT 25, 'Cn', 'chorobowe niepłatne'
        UNION ALL SELECT 26, 'Us', 'urlop szkoleniowy'
        UNION ALL SELECT 27, 'Ur', 'urlop rehabilitacyjny'
        UNION ALL SELECT 99, '--', 'dni nieobjęte umową') Codes
  WHERE Code = @Code
  RETURN ISNULL(@Text, '')
END

--: fn_KP_GP
-- The hours of the card's row @NumGodz. They count on free days, days of work and business trips.
CREATE FUNCTION dbo.fn_KP_GP (@NumGodz int, @X_IHistorii int, @Dzien int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  $(FindDay)
  IF dbo.fn_KP_IsNieob(@X_IHistorii, @Dzien, @Mies, @Rok) <> 0 RETURN 0
  DECLARE @Minutes float
  SELECT @Minutes = $(DayValue, P.X_G, @Dzien)
  FROM $(OwnPosition)
    AND $(DayValue, K.DP, @Dzien) IN (1, 2, 3)
  RETURN ISNULL(@Minutes, 0) / 60
END

--: fn_KP_NDP
-- The nominal kind of a day; NULL without a card.
CREATE FUNCTION dbo.fn_KP_NDP (@X_IHistorii int, @Dzien int, @Mies int, @Rok int) RETURNS smallint AS
BEGIN
  $(FindDay)
  DECLARE @Kind smallint
  SELECT @Kind = $(DayValue, NDP, @Dzien)
  FROM $(OwnCard)
  RETURN @Kind
END

--: fn_KP_NGP
-- The nominal hours of a day; NULL without a card.
CREATE FUNCTION dbo.fn_KP_NGP (@X_IHistorii int, @Dzien int, @Mies int, @Rok int) RETURNS float AS
BEGIN
  $(FindDay)
  DECLARE @Minutes float
  SELECT @Minutes = $(DayValue, NGP, @Dzien)
  FROM $(OwnCard)
  RETURN @Minutes / 60
END

--: fn_GetUrlMod
-- The hours of a day of leave: by the calendar that the card of @Data names, else by the employment's.
CREATE FUNCTION [dbo].[fn_GetUrlMod] (@X_IHistorii int, @Data datetime) RETURNS float AS
BEGIN
  DECLARE @Hours float
  SELECT @Hours = C.DZIEN FROM HISTORIA H JOIN KALENDAR C ON C.X_I = H.X_IKalendarz WHERE H.X_I = @X_IHistorii
  IF @Data <> 0
    SELECT @Hours = C.DZIEN
    FROM NKART_PR K JOIN KALENDAR C ON C.X_I = K.X_I_KALENDARZA
    WHERE K.X_I_HISTORII = @X_IHistorii AND K.ROK = YEAR(@Data) AND K.MIESIAC = MONTH(@Data)
      AND K.X_I_KALENDARZA > 0
  RETURN ISNULL(@Hours, 0)
END
