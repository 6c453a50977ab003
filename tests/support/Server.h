// A web server of a few lines on the local machine.
#pragma once

#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <functional>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// Gives the port.
inline int listenOnLoopback(int socket) {
    // The port stays zero from the braces, so the system picks a free one. `getsockname` then
    // writes the chosen port back into the same address, and the caller gets it in host byte
    // order.
    sockaddr_in here{};
    here.sin_family = AF_INET;
    here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof here;
    if (bind(socket, reinterpret_cast<sockaddr*>(&here), size) != 0) throw std::runtime_error("no port is free");
    listen(socket, 16);
    getsockname(socket, reinterpret_cast<sockaddr*>(&here), &size);
    return ntohs(here.sin_port);
}

// Answers each request with exactly the bytes it is told to, then closes the connection.
class Server final {
public:
    using Answer = std::function<std::vector<std::string>(const std::string& request)>; // sent with pauses in between

    explicit Server(Answer answer, SSL_CTX* tls = nullptr)
        : _answer(std::move(answer)), _tls(tls), _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        port = listenOnLoopback(_socket);
        // The thread starts last, when the socket listens and the other members are set, because
        // `run` reads them from the other thread.
        _thread = std::thread([this] { run(); });
    }
    ~Server() {
        // Wakes the thread from its blocking `accept`, which then fails and ends the loop in
        // `run`. The descriptor is closed after the join, so its number can't be reused while the
        // thread still works with it.
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }

    [[nodiscard]] std::string address(const std::string& path = "/") const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }

    int port = 0;

private:
    void run() {
        // Writing to a client that has gone raises SIGPIPE, which would end the whole process.
        // `send` has a flag against that, but `SSL_write` has none, so the signal is blocked for
        // this thread.
        sigset_t hungUp; // clients may, at any time
        sigemptyset(&hungUp);
        sigaddset(&hungUp, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &hungUp, nullptr);
        for (int client = 0; (client = accept(_socket, nullptr, nullptr)) >= 0; close(client)) {
            SSL* const tls = _tls ? SSL_new(_tls) : nullptr;
            if (tls) SSL_set_fd(tls, client);
            // A client whose handshake fails gets no answer, and the loop goes on to the next one.
            // Without TLS, `tls` is null, which `SSL_free` accepts.
            if (!tls || SSL_accept(tls) == 1) talk(client, tls);
            SSL_free(tls);
        }
    }

    void talk(int client, SSL* tls) {
        std::string request;
        char piece[4096];
        // The piece is appended in the loop's step, after `got` has been checked, so a negative
        // result never becomes a length.
        for (ssize_t got = 0; !isWhole(request); request.append(piece, static_cast<std::size_t>(got))) {
            got = tls ? SSL_read(tls, piece, sizeof piece) : recv(client, piece, sizeof piece, 0);
            if (got <= 0) return;
        }
        bool first = true;
        for (const std::string& part : _answer(request)) {
            // The exchange gives true once, so pauses fall between parts: three parts take two
            // pauses. An empty part adds its pause but sends nothing, as a result of 0 would end
            // the answer.
            if (!std::exchange(first, false)) std::this_thread::sleep_for(std::chrono::milliseconds(30));
            if (part.empty()) continue;
            const ssize_t sent = tls ? SSL_write(tls, part.data(), static_cast<int>(part.size()))
                                     : send(client, part.data(), part.size(), MSG_NOSIGNAL);
            if (sent <= 0) return;
        }
    }

    static bool isWhole(const std::string& request) {
        // The head ends with an empty line of 4 bytes, and 16 is the length of "Content-Length: ".
        // With the empty line found at 60 and a length of 5, the request is whole from 69 bytes
        // on. Without that field the head alone is enough.
        const std::size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
        return head != request.npos &&
               (length == request.npos || request.size() >= head + 4 + std::stoul(request.substr(length + 16)));
    }

    Answer _answer;
    SSL_CTX* _tls;
    int _socket;
    std::thread _thread;
};
