// When something is open, in Japan time; DateUtil reads it.
#pragma once

#include <string>

struct Schedule {
    int date_flg = 0;
    std::string start_date, end_date;
    int time_flg = 0;
    std::string start_time, end_time, offset_time;
    int offset_num = 0, day_flg = 0, day = 0;
};
