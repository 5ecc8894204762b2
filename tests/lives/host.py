"""A host program in Python: loads the built library through ctypes, as a .NET or Python user would.
The build is taken from $DADEVE_BIN, else from build/release/bin of the checkout."""
import atexit, ctypes as C, os, re, shutil, subprocess, sys, tempfile
from pages import CHECKOUT, blocks, program, read, run_program
import settings

T, O, I, F, D, P = "T", "O", "I", "F", "D", "P"
_TEXT = re.compile(rb"(?:..)*?(?=\0\0)", re.DOTALL)  # up to the first NUL of two bytes
BIN = os.environ.get("DADEVE_BIN", os.path.join(CHECKOUT, "build/release/bin"))
DATABASE, PASSWORD, FIRM = "Kadry", "Stolarz#1", 1  # the guide's


def fail(text):
    print(text)
    sys.exit(1)


def text_in(value):
    return None if value is None else C.create_string_buffer(value.encode("utf-16-le") + b"\0\0")


class Library:
    def __init__(self, name="libDADEve10.so"):
        path = os.path.join(BIN, name)
        if not os.path.exists(path):
            fail(f"{name} is not in build/release/bin")
        self.lib = C.CDLL(path)
        self.out = C.create_string_buffer(1 << 20)

    def call(self, name, args="", *values, result=None):
        """args: one letter a value, T text, I integer, F flag, D double; a last O adds an output text, which is
        returned."""
        f = getattr(self.lib, name)
        out = []
        for kind, value in zip(args, values):
            out.append(text_in(value) if kind == T else C.c_double(value) if kind == D else C.c_int32(int(value)))
        if args.endswith(O):
            C.memset(self.out, 0, 8)
            out.append(self.out)
        f.restype = {None: None, I: C.c_int32, F: C.c_int32, D: C.c_double}[result]
        r = f(*out)
        if result == F:
            r = bool(r & 0xFF)
        if args.endswith(O):
            return _TEXT.match(self.out).group().decode("utf-16-le")
        return r

    def error(self):
        return self.call("GetLastError", "O")

    database, password = DATABASE, PASSWORD
    others = {}  # {setting or code: whether it differs from the guide's firm (settings.py)}; each log-in brings them

    def connect(self, folder):
        return self.call("LConnectBin", "ITTTTF", 1, self.database, folder, "", "sa", 0, result=F)

    def login(self, user="ADMIN"):
        number = self.call("LoginUser", "TT", user, self.password, result=I)
        if number and self.bring_settings():
            number = self.call("LoginUser", "TT", user, self.password, result=I)  # which reads some of them
        return number

    def bring_settings(self):
        """Whether any was another one."""
        changed = False
        for name, usual in settings.SETTINGS.items():
            place, on = (settings.SECTION, name), usual != self.others.get(name, False)
            if name in self.others and on != self.call("GetProgramIniBool", "TTF", *place, usual, result=F):
                self.call("WriteProgramIniBool", "TTF", *place, on)
                changed = True
        return changed

    def open(self, table, **k):
        return self.call("OpenTable", "TF", table, 0, result=I)

    def get(self, h, field):
        return self.call("GetTableFieldAsString", "ITO", h, field)

    def rows(self, sql, common=True):
        """All rows of a query as texts (None for null), or raises RuntimeError with the library's message."""
        h = self.call("OpenQuery", "TF", sql, common, result=I)
        if not h:
            raise RuntimeError(self.error())
        n = self.call("GetTableFieldCount", "I", h, result=I)
        names = [self.call("GetTableFieldNameFromNr", "IIO", h, i) for i in range(n)]
        rows = []
        self.call("TableFirst", "I", h)
        while not self.call("TableEOF", "I", h, result=F):
            rows.append(
                [None if self.call("GetTableFieldIsNull", "IT", h, x, result=F) else self.get(h, x) for x in names]
            )
            self.call("TableNext", "I", h)
        self.call("QueryClose", "I", h)
        return rows


def setup(database=DATABASE, password=PASSWORD):
    """A folder with a new installation, and the number of its one firm, which is empty."""
    folder = tempfile.mkdtemp(prefix="dadeve-")
    for order in ["create"], ["company", "--name", "Próba Sp. z o.o."]:
        command = [f"{BIN}/dadeve-setup", *order, "--server", folder, "--database", database]
        env = dict(os.environ, DADEVE_ADMIN_PASSWORD=password)
        done = subprocess.run(command, env=env, capture_output=True, text=True)
        if done.returncode:
            fail(f"dadeve-setup {order[0]}: {done.stderr or done.stdout}")
    return folder, int(done.stdout.split()[-1])


def guides_firm(folder):
    """The installation that docs/hosts.md sets up, by its own program, until the first employee is hired."""
    functions, steps = program(read("hosts.md", "Begin", "Say what you pay"))
    build = f"""exec 2>&1
    PATH={BIN}:$PATH
    pkg-config() {{ echo -I{CHECKOUT}/include -L{BIN} -Wl,-rpath,{BIN} -lDADEve10; }}
    """
    commands = build + "".join(blocks(read("hosts.md", "Install"), "sh"))
    _, done = run_program(folder, functions, steps, commands)
    if done.returncode:
        fail("The guide's firm can't be set up:\n" + done.stdout)
    return f"{folder}/data"


def host():
    """A library that is connected and logged in to a copy of the guide's firm. The copy ends with the process."""
    folder = tempfile.mkdtemp(prefix="dadeve-")
    atexit.register(shutil.rmtree, folder, True)
    shutil.copytree(os.environ.get("GUIDES_FIRM") or guides_firm(folder), f"{folder}/copy")
    lib = Library()
    lib.folder, lib.firm = f"{folder}/copy", FIRM
    if not (lib.connect(lib.folder) and lib.login() == 1 and lib.call("ConnectDaneX", "I", FIRM, result=F)):
        fail(lib.error())
    return lib
