// Everything the client knows lives in one encrypted file. Connected once at the start, before any table is used.
#pragma once

#include "client/database/ModelBase.h"

class LocalDB final {
public:
    struct Settings {
        std::string folder;   // where the file stands; made when missing
        std::string packaged; // the read-only folder with "assets/"
        // Without one, a secret of this device is made at the first start, and kept beside the file for its owner
        // alone.
        std::string password;
    };
    LocalDB() = delete;

    // Opens the file, or creates it, and adds the tables and columns that it lacks. A file that does not open is left
    // alone.
    static void connect(Settings settings);
    static void disconnect(); // for a new start in the same process
    [[nodiscard]] static const Settings& settings();

    // All tables, in the order in which they are made.
    [[nodiscard]] static const std::vector<const ModelBase*>& models();
    [[nodiscard]] static const ModelBase* model(std::string_view tableName); // none when there is no such table

    // Everything that the function writes belongs together; when it throws, nothing of it stays.
    template <class Function> static void transaction(Function&& function) {
        ARTransaction scope = begin();
        function();
        scope.commit();
    }
    [[nodiscard]] static ARTransaction begin(); // for one that stays open over many frames

    // Empties the master data and drops the interrupted quest, so that everything is fetched anew. Tables that cannot
    // be read any more are replaced by empty ones. Throws, and changes nothing, when the account is among them.
    static void readyDataRestoration();
};
