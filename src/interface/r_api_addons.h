#pragma once

#include "foundation/addons/message_queue.h"
#include "platform/system/date_time.h"

// What an add-on asks of the program on whose windows it works (foundation/addons/addon_session.h). Nothing
// here needs a connection or a window of its own, and nothing is reported: what can't be asked gets the empty
// answer.
namespace RApi {

void AddonIsWorking();
bool InitMessageQueue();
bool GetMessage(TControlMsg *message);
int MessageCount();
void SendMessage(const TControlMsg &message);
void DestroyMessageQueue();

// --- Descriptions of controls, read when the window is built or refreshed

struct ControlBounds {
    int L, T, W, H;
};

// Of a kind that shows no field. The increment is that of a spin edit, or the number of columns of a radio
// group.
void AddControl(const char16_t *CType, const QString &FormName, const QString &ParentName,
                const QString &ControlName, const QString &Caption, ControlBounds bounds, int Tag = 0,
                double increment = 0);
void AddSpinEdit(const QString &FormName, const QString &ParentName, const QString &ControlName,
                 ControlBounds bounds, int MinValue, int MaxValue, double Increment);
void AddListControl(const char16_t *CType, const QString &FormName, const QString &ParentName,
                    const QString &ControlName, const QString &Data, ControlBounds bounds, int Cols);
void AddDBControl(const char16_t *CType, const QString &FormName, const QString &ParentName,
                  const QString &ControlName, const QString &FieldName, const QString &Caption,
                  ControlBounds bounds);

void SetControlPosAndSize(const QString &FormName, const QString &ControlName, ControlBounds bounds);
void SetControlEnableOrVisible(const QString &FormName, const QString &ControlName, bool E, bool V, bool R);
void AddUserField(const QString &TableName, const QString &FieldName, const QString &DisplayLabel,
                  quint8 FieldType, int Size, bool Visible, bool ReadOnly, const QString &lookup);
void CreateUserTable(const QString &Name, const QString &TableName, const QString &MasterTable, quint8 Kind,
                     bool Bin, bool LPR, bool Visible, bool Auto);

// --- Requests to the host

enum class Request {
    showForm = 1,
    closeForm = 2,
    printHtm = 5,
    refreshControls = 10,
    getControl = 11,
    setControl = 12,
    getField = 13,
    setFieldBegin = 14,
    setField = 15,
    setFieldEnd = 16,
    refreshFormTable = 17,
    getDatasetFilter = 50,
    beginProgress = 51,
    goProgress = 52,
    endProgress = 53,
    messageBox = 60, // and the kind of box
    confirmBox = 64,
    beginProgressWithBreak = 91,
    goProgressWithBreak = 92,
    setSkladnik = 1001,
};

void Ask(Request request, const QString &Form, const QString &Name, int WParam, int LParam,
         const QString &SParam);
void ShowForm(const QString &Name, const QString &Caption, int Left, int Top, int Width, int Height);
void MessageBox(int Ide, const QString &Caption);
int ConfirmBox(const QString &Caption, quint16 Param);
bool GoProgressWithBreak(const QString &Descr); // whether the user wants to break off

void SetControlAsString(const QString &Form, const QString &Name, const QString &Value);
void SetControlAsInt(const QString &Form, const QString &Name, int Value);
void SetControlAsBool(const QString &Form, const QString &Name, bool Value);
void SetControlAsFloat(const QString &Form, const QString &Name, double Value);
void SetControlPos(const QString &Form, const QString &Name, ControlBounds bounds);
void SetControlProp(const QString &Form, const QString &Name, bool E, bool V, bool R);
// These wait for the host's answer however long it takes.
void GetControlAsString(const QString &Form, const QString &Name, QString &Value);
int GetControlAsInt(const QString &Form, const QString &Name);
bool GetControlAsBool(const QString &Form, const QString &Name);
double GetControlAsFloat(const QString &Form, const QString &Name);

// Of the record that a window of the host shows. These wait half a second for the answer.
void GetFieldAsString(const QString &TableName, const QString &Name, QString &Value);
int GetFieldAsInteger(const QString &TableName, const QString &Name);
bool GetFieldAsBool(const QString &TableName, const QString &Name);
double GetFieldAsFloat(const QString &TableName, const QString &Name);
TDateTime GetFieldAsDateTime(const QString &TableName, const QString &Name);
void SetFieldAsString(const QString &TableName, const QString &Name, const QString &Value);
void SetFieldAsInteger(const QString &TableName, const QString &Name, int Value);
void SetFieldAsBool(const QString &TableName, const QString &Name, bool Value);
void SetFieldAsFloat(const QString &TableName, const QString &Name, double Value);
void SetFieldAsDateTime(const QString &TableName, const QString &Name, TDateTime Value);
void GetDatasetFilter(const QString &TableName, QString &Value);
void SetSkladnik(const QString &Name, double Wz, double Ww); // on the pay-list position that the host shows

} // namespace RApi
