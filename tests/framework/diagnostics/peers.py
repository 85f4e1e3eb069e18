# An FTP and a web server for the tests, on free ports of this machine. They store what they get in the folder given, and
# cut the transfer in the middle of every file with "cut" in its name. The ports are printed.
import email
import http.server
import os
import sys
import threading

from pyftpdlib.authorizers import DummyAuthorizer
from pyftpdlib.handlers import DTPHandler, FTPHandler
from pyftpdlib.servers import FTPServer

folder = sys.argv[1]
CUT_AT = 100_000


class CuttingTransfer(DTPHandler):
    def cut(self):
        if self.file_obj and "cut" in self.file_obj.name and self.get_transmitted_bytes() > CUT_AT:
            self._resp = ("426 The transfer was cut.", print)
            self.close()

    def handle_read(self):
        super().handle_read()
        self.cut()

    handle_read_event = handle_read

    def handle_write(self):
        super().handle_write()
        self.cut()


class Web(http.server.BaseHTTPRequestHandler):
    def do_POST(self):
        length = int(self.headers["Content-Length"])
        if "cut" in self.path:
            self.rfile.read(min(length, CUT_AT))
            self.connection.close()
            return

        head = f"Content-Type: {self.headers['Content-Type']}\r\n\r\n".encode()
        form = email.message_from_bytes(head + self.rfile.read(length))
        for part in form.get_payload():
            with open(os.path.join(folder, part.get_param("name", header="content-disposition") + "-" + part.get_filename()), "wb") as file:
                file.write(part.get_payload(decode=True))
        self.send_response(200)
        self.end_headers()
        self.wfile.write(b"stored")

    def log_message(self, *_):
        pass


users = DummyAuthorizer()
users.add_user("player", "secret", folder, perm="elradfmwMT")
FTPHandler.authorizer = users
FTPHandler.dtp_handler = CuttingTransfer
FTPHandler.use_sendfile = False
FTPHandler.auth_failed_timeout = 0.1
ftp = FTPServer(("127.0.0.1", 0), FTPHandler)
web = http.server.ThreadingHTTPServer(("127.0.0.1", 0), Web)
threading.Thread(target=web.serve_forever, daemon=True).start()
print(ftp.address[1], web.server_port, flush=True)

# They end with the test that started them.
threading.Thread(target=lambda: (sys.stdin.read(), os._exit(0)), daemon=True).start()
ftp.serve_forever()
