import { formatInZone } from '@lib/dates/format-in-zone';
import { instantAt } from '@lib/dates/time-of-day';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { CHICAGO } from '@testing/zones';
import { expect, onTestFinished, test, vi } from 'vitest';
import { DateTimeInput, type DateTimeInputProps } from './date-time-input';

/**
 * Times as people type them, and the day and half of the day that they mean. If the field reads a time wrongly, "Read as" says
 * how, and the switch beside the field shows it to the user. The last two figures are guesses for a company of fifty trucks: how
 * often a year this is typed, and what an error costs. Change a rule only if the total cost of the whole table falls. A rule that
 * was changed for one row has always broken others.
 */
const TABLE = `
  field    | in       | work from | typed at  | typed   | meant     | read as   | weight  | what for
  truck    | June     | Mon 07:00 | -         | 6:30    | Mon 06:30 |           | 400 x 8 | loads before the plan
  truck    | June     | Mon 07:00 | -         | 8       | Mon 08:00 |           | 200 x 8 | a later truck
  truck    | June     | Mon 07:00 | -         | 12:30   | Mon 12:30 |           |  60 x 8 | a truck after lunch
  truck    | June     | Mon 07:00 | -         | 1       | Mon 13:00 |           |  40 x 8 | a truck for the afternoon
  truck    | June     | Mon 07:00 | -         | 2       | Mon 14:00 |           |  30 x 8 | a truck for the afternoon
  truck    | June     | Mon 07:00 | -         | 3:30    | Mon 15:30 |           |  15 x 8 | a truck for the late afternoon
  truck    | June     | Mon 07:00 | -         | 4:30    | Mon 04:30 |           |  20 x 8 | a long way to load
  truck    | June     | Mon 07:00 | -         | 8p      | Mon 20:00 |           |  15 x 8 | the night's truck on a day's plan
  truck    | June     | Mon 07:00 | -         | 6p      | Mon 18:00 |           |  10 x 8 | the same
  truck    | June     | Mon 06:00 | -         | 8p      | Mon 20:00 |           |   8 x 8 | the same
  truck    | June     | Mon 06:00 | -         | 12:30   | Mon 12:30 |           |  20 x 8 | after lunch
  truck    | June     | Mon 06:00 | -         | 2:30    | Mon 14:30 |           |  10 x 8 | for the afternoon
  truck    | June     | Mon 05:00 | -         | 4       | Mon 04:00 |           |  60 x 8 | loads before the plan
  truck    | June     | Mon 05:00 | -         | 12      | Mon 12:00 |           |   8 x 8 | after lunch
  truck    | June     | Mon 05:00 | -         | 11:30   | Mon 11:30 |           |   8 x 8 | a later truck
  truck    | June     | Mon 04:00 | -         | 10:30   | Mon 10:30 |           |   5 x 8 | early pour, relief
  truck    | June     | Mon 05:00 | -         | 7p      | Mon 19:00 |           |   3 x 8 | the night's truck
  truck    | June     | Mon 05:00 | -         | 8p      | Sun 20:00 | Mon 20:00 |   1 x 8 | the evening before
  truck    | June     | Mon 02:00 | -         | 1:15    | Mon 01:15 |           |  30 x 8 | early pour
  truck    | June     | Mon 02:00 | -         | 12:30   | Mon 00:30 |           |  15 x 8 | early pour, loads first
  truck    | June     | Mon 02:00 | -         | 11:30   | Sun 23:30 |           |  10 x 8 | early pour, loads first
  truck    | June     | Mon 02:00 | -         | 11p     | Sun 23:00 |           |  10 x 8 | early pour, loads first
  truck    | June     | Mon 02:00 | -         | 6       | Mon 06:00 |           |  10 x 8 | early pour, relief
  truck    | June     | Mon 03:00 | -         | 10p     | Sun 22:00 |           |  10 x 8 | early pour, far plant
  truck    | June     | Mon 14:00 | -         | 1       | Mon 13:00 |           |  15 x 8 | afternoon plan
  truck    | June     | Mon 14:00 | -         | 4:30    | Mon 16:30 |           |  10 x 8 | afternoon plan, later truck
  truck    | June     | Mon 14:00 | -         | 7a      | Mon 07:00 |           |  10 x 8 | afternoon plan, from the morning on
  truck    | June     | Mon 14:00 | -         | 9       | Mon 09:00 |           |   6 x 8 | afternoon plan, from the morning on
  truck    | June     | Mon 14:00 | -         | 7       | Mon 07:00 |           |   4 x 8 | afternoon plan, from the morning on
  truck    | June     | Mon 20:00 | -         | 7       | Mon 19:00 |           |  60 x 8 | night work
  truck    | June     | Mon 20:00 | -         | 10      | Mon 22:00 |           |  30 x 8 | night work, later truck
  truck    | June     | Mon 20:00 | -         | 12:30   | Tue 00:30 |           |  20 x 8 | night work, after midnight
  truck    | June     | Mon 20:00 | -         | 2       | Tue 02:00 |           |  10 x 8 | night work, after midnight
  truck    | June     | Mon 20:00 | -         | 2:30a   | Tue 02:30 |           |  10 x 8 | night work, after midnight
  truck    | June     | Mon 20:00 | -         | 5a      | Tue 05:00 |           |   3 x 8 | night work, clean-up
  truck    | June     | Mon 20:00 | -         | 2p      | Mon 14:00 |           |   4 x 8 | night work, hauls in before
  truck    | June     | Mon 20:00 | -         | 9a      | Mon 09:00 |           |   2 x 8 | night work, hauls in before
  truck    | March    | Sat 20:00 | -         | 3:30a   | Sun 03:30 |           |   1 x 8 | the night in which an hour is skipped
  truck    | November | Sat 20:00 | -         | 2:30a   | Sun 02:30 |           |   1 x 8 | the night in which an hour is repeated
  truck    | November | Sun 04:00 | -         | 9p      | Sat 21:00 |           |   1 x 8 | the same, early pour
  truck    | June     | Mon 09:00 | -         | 6       | Mon 06:00 |           |  12 x 8 | a long way to load
  truck    | June     | Mon 09:00 | -         | 8       | Mon 08:00 |           |  20 x 8 | loads before the plan
  truck    | June     | Mon 10:00 | -         | 7       | Mon 07:00 |           |  10 x 8 | from the morning on
  truck    | June     | Mon 10:00 | -         | 9:15    | Mon 09:15 |           |  12 x 8 | loads before the plan
  truck    | June     | Mon 10:00 | -         | 2       | Mon 14:00 |           |   8 x 8 | for the afternoon
  truck    | June     | Mon 12:00 | -         | 7       | Mon 07:00 |           |   6 x 8 | from the morning on
  truck    | June     | Mon 12:00 | -         | 11      | Mon 11:00 |           |  10 x 8 | loads before the plan
  truck    | June     | Mon 12:00 | -         | 3:30    | Mon 15:30 |           |   6 x 8 | a later truck
  truck    | June     | Mon 18:00 | -         | 5       | Mon 17:00 |           |  20 x 8 | evening work
  truck    | June     | Mon 18:00 | -         | 9:30    | Mon 21:30 |           |   8 x 8 | evening work, later truck
  truck    | June     | Mon 18:00 | -         | 2:30a   | Tue 02:30 |           |   5 x 8 | evening work, after midnight
  truck    | June     | Mon 20:00 | -         | 2:30    | Tue 02:30 |           |  10 x 8 | night work, after midnight
  truck    | June     | Mon 20:00 | -         | 4       | Tue 04:00 | Mon 16:00 |   5 x 8 | night work, clean-up
  truck    | June     | Mon 21:00 | -         | 3       | Tue 03:00 |           |  10 x 8 | night work, after midnight
  truck    | June     | Mon 22:00 | -         | 5       | Tue 05:00 | Mon 17:00 |   4 x 8 | night work, clean-up
  truck    | June     | Mon 06:30 | -         | 5:15    | Mon 05:15 |           |  30 x 8 | loads before the plan
  truck    | June     | Mon 08:00 | -         | 6:30    | Mon 06:30 |           |  20 x 8 | loads before the plan
  truck    | June     | Mon 08:00 | -         | 4:30    | Mon 04:30 | Mon 16:30 |   4 x 8 | a long way to load
  truck    | June     | Mon 08:00 | -         | 3       | Mon 15:00 |           |  10 x 8 | for the afternoon
  truck    | June     | Mon 04:00 | -         | 3       | Mon 03:00 |           |  10 x 8 | early pour, loads first
  truck    | June     | Mon 04:00 | -         | 3:30    | Mon 03:30 |           |  10 x 8 | early pour, loads first
  truck    | June     | Mon 04:00 | -         | 2:30    | Mon 02:30 |           |   5 x 8 | early pour, loads first
  truck    | June     | Mon 05:00 | -         | 3:30    | Mon 03:30 |           |  15 x 8 | early pour, loads first
  truck    | June     | Mon 05:00 | -         | 2:45    | Mon 02:45 |           |   5 x 8 | early pour, far plant
  truck    | June     | Mon 06:00 | -         | 3:45    | Mon 03:45 |           |  10 x 8 | far plant
  truck    | June     | Mon 05:00 | -         | 1       | Mon 13:00 |           |  10 x 8 | for the afternoon
  truck    | June     | Mon 08:00 | -         | 5       | Mon 05:00 |           |  30 x 8 | far plant
  truck    | June     | Mon 06:00 | -         | 9p      | Mon 21:00 |           |   6 x 8 | the night's truck on a day's plan
  truck    | June     | Mon 07:00 | -         | 9p      | Mon 21:00 |           |   5 x 8 | the same
  truck    | June     | Mon 07:00 | -         | 10p     | Mon 22:00 |           |   2 x 8 | the same
  truck    | June     | Mon 19:00 | -         | 1:30a   | Tue 01:30 |           |   5 x 8 | evening work, after midnight
  truck    | June     | Mon 19:00 | -         | 3a      | Tue 03:00 |           |   3 x 8 | evening work, after midnight
  truck    | June     | Mon 21:00 | -         | 4a      | Tue 04:00 |           |   3 x 8 | night work, clean-up
  truck    | June     | Mon 18:00 | -         | 3a      | Tue 03:00 |           |   3 x 8 | evening work, after midnight
  truck    | June     | Mon 04:00 | -         | 11p     | Sun 23:00 |           |   4 x 8 | early pour, far plant
  truck    | June     | Mon 04:00 | -         | 10p     | Sun 22:00 |           |   3 x 8 | early pour, far plant
  crew     | June     | Mon 07:00 | -         | 6       | Mon 06:00 |           | 300 x 8 | sets up
  crew     | June     | Mon 07:00 | -         | 8p      | Mon 20:00 |           |  10 x 8 | second crew, night watch
  crew     | June     | Mon 07:00 | -         | 3       | Mon 15:00 |           |  10 x 8 | second crew
  crew     | June     | Mon 14:00 | -         | 6:00 AM | Mon 06:00 |           |  10 x 8 | also has other work that day
  crew     | June     | Mon 15:00 | -         | 6a      | Mon 06:00 |           |   4 x 8 | also has other work that day
  crew     | June     | Mon 21:00 | -         | 8       | Mon 20:00 |           |  15 x 8 | night work
  crew     | June     | Mon 21:00 | -         | 1a      | Tue 01:00 |           |   6 x 8 | night work, second crew
  crew     | June     | Mon 10:00 | -         | 7       | Mon 07:00 |           |  15 x 8 | sets up
  crew     | June     | Mon 13:00 | -         | 7       | Mon 07:00 |           |   8 x 8 | sets up
  crew     | June     | Mon 09:00 | -         | 6:30    | Mon 06:30 |           |  15 x 8 | sets up
  crew     | June     | Mon 06:00 | -         | 9p      | Mon 21:00 |           |   6 x 8 | second crew, night watch
  crew     | June     | Mon 05:00 | -         | 8p      | Mon 20:00 |           |   4 x 8 | second crew, night watch
  move     | June     | Mon 07:00 | -         | 9       | Mon 09:00 |           | 150 x 8 | put off
  move     | June     | Mon 07:00 | -         | 5:30    | Mon 05:30 |           |  60 x 8 | brought forward
  move     | June     | Mon 07:00 | -         | 12      | Mon 12:00 |           |  50 x 8 | put off
  move     | June     | Mon 07:00 | -         | 2       | Mon 14:00 |           |  40 x 8 | put off
  move     | June     | Mon 07:00 | -         | 3:30    | Mon 15:30 |           |  10 x 8 | put off
  move     | June     | Mon 07:00 | -         | 8p      | Mon 20:00 |           |  15 x 8 | put off to the night
  move     | June     | Mon 05:00 | -         | 1       | Mon 13:00 |           |  10 x 8 | put off
  move     | June     | Mon 05:00 | -         | 6p      | Mon 18:00 |           |   5 x 8 | put off to the night
  move     | June     | Mon 02:00 | -         | 11p     | Sun 23:00 |           |   6 x 8 | brought forward
  move     | June     | Mon 13:00 | -         | 9       | Mon 09:00 |           |  10 x 8 | brought forward
  move     | June     | Mon 14:00 | -         | 7a      | Mon 07:00 |           |   8 x 8 | brought forward to the morning
  move     | June     | Mon 18:00 | -         | 2       | Mon 14:00 |           |   5 x 8 | brought forward
  move     | June     | Mon 20:00 | -         | 1a      | Tue 01:00 |           |  10 x 8 | put off
  move     | June     | Mon 20:00 | -         | 12      | Tue 00:00 |           |  10 x 8 | put off
  move     | June     | Mon 20:00 | -         | 7a      | Mon 07:00 |           |   6 x 8 | from night to day
  move     | June     | Mon 10:00 | -         | 7       | Mon 07:00 |           |  20 x 8 | brought forward
  move     | June     | Mon 09:00 | -         | 6       | Mon 06:00 |           |  15 x 8 | brought forward
  move     | June     | Mon 09:00 | -         | 3       | Mon 15:00 |           |  10 x 8 | put off
  move     | June     | Mon 12:00 | -         | 7       | Mon 07:00 |           |  10 x 8 | brought forward
  move     | June     | Mon 12:00 | -         | 4       | Mon 16:00 |           |  10 x 8 | put off
  move     | June     | Mon 15:00 | -         | 8       | Mon 08:00 |           |   4 x 8 | brought forward
  move     | June     | Mon 06:00 | -         | 9p      | Mon 21:00 |           |   6 x 8 | put off to the night
  move     | June     | Mon 05:00 | -         | 9p      | Mon 21:00 |           |   3 x 8 | put off to the night
  move     | June     | Mon 05:00 | -         | 10:30p  | Mon 22:30 |           |   3 x 8 | put off to the night
  move     | June     | Mon 06:00 | -         | 11p     | Mon 23:00 |           |   2 x 8 | put off to the night
  move     | June     | Mon 09:30 | -         | 6       | Mon 06:00 |           |  10 x 8 | brought forward
  move     | June     | Mon 10:30 | -         | 7       | Mon 07:00 |           |  10 x 8 | brought forward
  move     | June     | Mon 14:00 | -         | 8       | Mon 20:00 | Mon 08:00 |   3 x 8 | put off to the night
  move     | June     | Mon 17:00 | -         | 7       | Mon 19:00 |           |  10 x 8 | put off
  edit     | June     | Mon 10:40 | -         | 7:40    | Mon 07:40 |           |  10 x 6 | a ticket, a plan's start, a meeting
  edit     | June     | Mon 13:40 | -         | 7:40    | Mon 07:40 |           |  25 x 6 | the same
  edit     | June     | Mon 14:40 | -         | 4:40    | Mon 16:40 |           |  10 x 6 | the same
  edit     | June     | Mon 16:10 | -         | 6:10    | Mon 18:10 | Mon 06:10 |   5 x 6 | the same
  edit     | June     | Mon 22:10 | -         | 9:10    | Mon 21:10 |           |   6 x 6 | the same, at night
  mend     | June     | Mon 07:00 | Mon 19:00 | 1       | Mon 13:00 |           |  40 x 6 | a ticket or an incident, entered in the evening
  mend     | June     | Mon 07:00 | Mon 18:10 | 12:30   | Mon 12:30 |           |  40 x 6 | the same
  mend     | June     | Mon 07:00 | Mon 18:10 | 6:40    | Mon 18:40 |           |  20 x 6 | the same
  mend     | June     | Mon 07:00 | Mon 17:40 | 10:20   | Mon 10:20 |           |  20 x 6 | the same
  mend     | June     | Mon 07:00 | Mon 22:30 | 7:30a   | Mon 07:30 |           |  10 x 6 | the same
  mend     | June     | Mon 07:00 | Mon 22:30 | 12:30   | Mon 12:30 |           |  10 x 6 | the same
  mend     | June     | Mon 07:00 | Mon 13:00 | 7:30    | Mon 07:30 |           |  60 x 6 | by day
  mend     | June     | Mon 07:00 | Mon 07:30 | 2:15    | Mon 14:15 |           |  20 x 6 | by day
  mend     | June     | Mon 07:00 | Mon 11:50 | 12:10   | Mon 12:10 |           |  60 x 6 | by day
  mend     | June     | Mon 07:00 | Mon 06:10 | 5:50    | Mon 05:50 |           |  20 x 6 | loaded before the work
  mend     | June     | Mon 07:00 | Mon 06:10 | 6:20    | Mon 06:20 |           |  20 x 6 | loaded before the work
  mend     | June     | Mon 07:00 | Sun 20:00 | 8:40    | Sun 20:40 |           |   2 x 7 | an incident of the evening before
  mend     | June     | Mon 05:00 | Mon 16:50 | 5:10    | Mon 17:10 |           |  20 x 6 | a long day
  mend     | June     | Mon 02:00 | Mon 03:10 | 1:50    | Mon 01:50 |           |   5 x 6 | early pour
  mend     | June     | Mon 14:00 | Mon 22:40 | 3:10    | Mon 15:10 |           |   5 x 6 | a late shift
  mend     | June     | Mon 14:00 | Mon 23:50 | 12:20   | Tue 00:20 |           |   5 x 6 | a late shift
  mend     | June     | Mon 18:00 | Tue 05:20 | 5:50    | Tue 05:50 |           |  10 x 6 | the end of a night
  mend     | June     | Mon 18:00 | Tue 05:50 | 5:20    | Tue 05:20 |           |  10 x 6 | the end of a night
  mend     | June     | Mon 18:00 | Tue 02:50 | 3:10    | Tue 03:10 |           |  20 x 6 | at night
  mend     | June     | Mon 18:00 | Tue 02:50 | 11:40   | Mon 23:40 |           |  10 x 6 | at night
  mend     | June     | Mon 20:00 | Mon 23:50 | 12:10   | Tue 00:10 |           |  20 x 6 | over midnight
  mend     | June     | Mon 20:00 | Mon 23:50 | 12:10a  | Tue 00:10 |           |  10 x 6 | over midnight
  mend     | June     | Mon 20:00 | Tue 00:10 | 11:50   | Mon 23:50 |           |  20 x 6 | over midnight
  mend     | June     | Mon 20:00 | Mon 23:30 | 1       | Tue 01:00 |           |  20 x 6 | over midnight
  mend     | June     | Mon 20:00 | Tue 01:30 | 10:15   | Mon 22:15 |           |  10 x 6 | over midnight
  mend     | June     | Mon 20:00 | Mon 20:15 | 3:30    | Tue 03:30 |           |   5 x 6 | over midnight
  mend     | November | Sat 20:00 | Sun 00:10 | 11:50   | Sat 23:50 |           |   2 x 6 | in the night in which an hour is repeated
  mend     | March    | Sat 20:00 | Sat 23:50 | 3:20    | Sun 03:20 |           |   2 x 6 | in the night in which an hour is skipped
  card     | June     | Mon 07:00 | Mon 18:00 | 6:45    | Mon 06:45 |           | 600 x 5 | began early
  card     | June     | Mon 07:00 | Mon 18:00 | 7:30    | Mon 07:30 |           | 200 x 5 | began late
  card     | June     | Mon 07:00 | Mon 18:00 | 12:30   | Mon 12:30 |           |  30 x 5 | half a day
  card     | June     | Mon 07:00 | Mon 18:00 | 2       | Mon 14:00 |           |  20 x 5 | the afternoon only
  card     | June     | Mon 07:00 | Tue 08:00 | 8p      | Mon 20:00 |           |  15 x 7 | put off by phone to the night
  card     | June     | Mon 07:00 | Tue 08:00 | 8:20p   | Mon 20:20 |           |  15 x 7 | put off by phone to the night
  card     | June     | Mon 06:00 | Tue 08:00 | 6:15p   | Mon 18:15 |           |  15 x 7 | put off by phone to the night
  card     | June     | Mon 20:00 | Tue 08:00 | 7:30    | Mon 19:30 |           |  60 x 5 | night work
  card     | June     | Mon 20:00 | Tue 08:00 | 2:30 am | Tue 02:30 |           |  15 x 7 | night work, begun late
  card     | June     | Mon 20:00 | Tue 08:00 | 12:15   | Tue 00:15 |           |  10 x 7 | night work, begun late
  card     | June     | Mon 02:00 | Mon 12:00 | 11:45   | Sun 23:45 |           |  10 x 5 | early pour
  card     | June     | Mon 14:00 | Tue 08:00 | 10a     | Mon 10:00 |           |   8 x 5 | afternoon work, begun early
  card     | June     | Mon 14:00 | Tue 08:00 | 6a      | Mon 06:00 |           |   4 x 7 | afternoon work, begun early
  card     | June     | Mon 10:00 | Mon 18:00 | 7       | Mon 07:00 |           |  15 x 5 | came along early
  card     | June     | Mon 18:00 | Tue 08:00 | 12:30   | Tue 00:30 |           |  10 x 5 | begun late
  card     | June     | Mon 20:00 | Tue 08:00 | 2:30    | Tue 02:30 |           |  10 x 7 | night work, begun late
  card     | June     | Mon 06:00 | Tue 08:00 | 9p      | Mon 21:00 |           |  10 x 7 | put off by phone to the night
  card     | June     | Mon 06:00 | Tue 08:00 | 10p     | Mon 22:00 |           |   4 x 7 | put off by phone to the night
  card     | June     | Mon 19:00 | Tue 08:00 | 2a      | Tue 02:00 |           |   6 x 7 | night work, begun late
  card     | June     | Mon 18:00 | Tue 08:00 | 2:30a   | Tue 02:30 |           |   3 x 7 | evening work, begun late
  sheet    | June     | Mon 07:00 | Mon 18:00 | 6:30    | Mon 06:30 |           | 900 x 5 | the crew sets up
  sheet    | June     | Mon 07:00 | Tue 08:00 | 12:30   | Mon 12:30 |           |  40 x 5 | half a day
  sheet    | June     | Mon 07:00 | Tue 08:00 | 8:00 PM | Mon 20:00 |           |  30 x 7 | a night on a day's plan
  sheet    | June     | Mon 07:00 | Tue 08:00 | 20:00   | Mon 20:00 |           |  15 x 7 | a night on a day's plan
  sheet    | June     | Mon 21:00 | Tue 08:00 | 1a      | Tue 01:00 |           |  15 x 7 | night work, second half
  sheet    | June     | Mon 06:00 | Tue 08:00 | 9:00 PM | Mon 21:00 |           |  12 x 7 | a night on a day's plan
  sheet    | June     | Mon 05:30 | Tue 08:00 | 21:00   | Mon 21:00 |           |   5 x 7 | a night on a day's plan
  check-in | June     | Mon 07:00 | Mon 07:20 | 6:50    | Mon 06:50 |           |  60 x 3 | just now
  check-in | June     | Mon 07:00 | Mon 15:00 | 6:50    | Mon 06:50 |           |  15 x 3 | by the office, later
  check-in | June     | Mon 07:00 | Mon 15:00 | 12:10   | Mon 12:10 |           |   8 x 3 | by the office, came after lunch
  check-in | June     | Mon 20:00 | Tue 06:00 | 7:45    | Mon 19:45 |           |   8 x 3 | by the office, later
  check-in | June     | Mon 20:00 | Tue 06:00 | 12:10   | Tue 00:10 |           |   4 x 3 | night work, came late
  ticket   | June     | Mon 07:00 | Mon 11:20 | 11:05   | Mon 11:05 |           | 500 x 6 | just now
  ticket   | June     | Mon 07:00 | Mon 15:00 | 11:15   | Mon 11:15 |           | 200 x 6 | from the morning
  ticket   | June     | Mon 07:00 | Mon 17:00 | 7:15    | Mon 07:15 |           |  80 x 6 | at the end of a shift
  ticket   | June     | Mon 07:00 | Mon 19:30 | 9:30    | Mon 09:30 |           |  40 x 6 | in the evening
  ticket   | June     | Mon 07:00 | Mon 19:30 | 7:15    | Mon 07:15 | Mon 19:15 |  15 x 6 | in the evening, the first load
  ticket   | June     | Mon 07:00 | Mon 21:00 | 8:15    | Mon 08:15 | Mon 20:15 |  10 x 6 | in the evening, an early load
  ticket   | June     | Mon 07:00 | Mon 23:00 | 9:15    | Mon 09:15 |           |  20 x 6 | late in the evening
  ticket   | June     | Mon 05:45 | Mon 18:30 | 6:15    | Mon 18:15 |           |  80 x 6 | just now, at the end of a long day
  ticket   | June     | Mon 05:45 | Mon 17:50 | 5:40    | Mon 17:40 |           |  20 x 6 | just now, at the end of a long day
  ticket   | June     | Mon 18:00 | Tue 05:50 | 5:40    | Tue 05:40 |           |  20 x 6 | just now, at the end of a night
  ticket   | June     | Mon 19:00 | Tue 01:20 | 12:50   | Tue 00:50 |           |  60 x 6 | just now, at night
  ticket   | June     | Mon 20:00 | Tue 00:25 | 11:50   | Mon 23:50 |           |  30 x 6 | from before midnight
  ticket   | June     | Mon 20:00 | Tue 07:30 | 9:15    | Mon 21:15 |           |  15 x 6 | the morning after a night
  ticket   | November | Sat 20:00 | Sun 03:20 | 11:50   | Sat 23:50 |           |   5 x 6 | in the night in which an hour is repeated
  ticket   | November | Sat 19:00 | Sun 05:50 | 7:15    | Sat 19:15 |           |   3 x 6 | in the same night, the first load
  ticket   | March    | Sat 20:00 | Sun 03:20 | 1:40    | Sun 01:40 |           |   5 x 6 | in the night in which an hour is skipped
  ticket   | March    | Sat 19:00 | Sun 03:20 | 3:15    | Sun 03:15 |           |  10 x 6 | in the same night, just now
  ticket   | March    | Sun 07:00 | Sun 08:20 | 8:15    | Sun 08:15 |           |   5 x 6 | on the morning after it, just now
  ticket   | June     | Mon 07:00 | Tue 08:30 | 9:30    | Mon 09:30 |           |  80 x 6 | the next morning
  ticket   | June     | Mon 07:00 | Tue 08:30 | 2:30    | Mon 14:30 |           |  50 x 6 | the next morning
  ticket   | June     | Mon 07:00 | Tue 08:30 | 6:50    | Mon 06:50 |           |  20 x 6 | the next morning, the first load
  ticket   | June     | Mon 15:00 | Tue 08:30 | 5:30    | Mon 17:30 |           |  15 x 6 | the morning after a late shift
  ticket   | June     | Mon 20:00 | Wed 08:00 | 1:15    | Tue 01:15 |           |  10 x 6 | a day after a night
  ticket   | June     | Mon 20:00 | Wed 08:00 | 10:15   | Mon 22:15 |           |  10 x 6 | a day after a night
  ticket   | June     | Mon 07:00 | Tue 08:30 | 4:30    | Mon 16:30 |           |  30 x 6 | the next morning, a late load
  ticket   | June     | Mon 07:00 | Tue 08:30 | 5:15    | Mon 17:15 |           |  15 x 6 | the next morning, a late load
  ticket   | June     | Mon 07:00 | Mon 16:50 | 4:30    | Mon 16:30 |           | 150 x 6 | just now
  ticket   | June     | Mon 12:00 | Tue 08:30 | 5:15    | Mon 17:15 |           |  10 x 6 | the next morning, an afternoon plan
  ticket   | June     | Mon 20:00 | Tue 09:30 | 4:45    | Tue 04:45 |           |  10 x 6 | the morning after a night
  incident | June     | Mon 07:00 | Mon 10:00 | 9:30    | Mon 09:30 |           |  60 x 7 | just now
  incident | June     | Mon 07:00 | Mon 16:00 | 11:15   | Mon 11:15 |           |  30 x 7 | from the morning
  incident | June     | Mon 07:00 | Mon 16:00 | 2:30    | Mon 14:30 |           |  20 x 7 | from the afternoon
  incident | June     | Mon 07:00 | Mon 19:30 | 6:30    | Mon 06:30 | Mon 18:30 |  15 x 7 | in the evening, before work
  incident | June     | Mon 07:00 | Mon 10:00 | 8p      | Sun 20:00 |           |   5 x 7 | from the evening before
  incident | June     | Mon 14:00 | Mon 15:00 | 8       | Mon 08:00 |           |   3 x 7 | before a late plan
  incident | June     | Mon 07:00 | Mon 06:30 | 5:45    | Mon 05:45 |           |   5 x 7 | before work begins
  incident | June     | Mon 06:30 | Tue 10:00 | 9:30    | Mon 09:30 |           |  40 x 7 | the next morning
  incident | June     | Mon 06:30 | Tue 10:00 | 2:30    | Mon 14:30 |           |  30 x 7 | the next morning
  incident | June     | Mon 06:30 | Tue 10:00 | 6:15    | Mon 06:15 |           |  15 x 7 | the next morning, just before work
  incident | June     | Mon 06:30 | Tue 10:00 | 9p      | Mon 21:00 |           |   5 x 7 | the next morning, of the evening
  incident | June     | Mon 20:00 | Tue 09:00 | 1:30    | Tue 01:30 |           |  10 x 7 | the morning after a night
  incident | June     | Mon 20:00 | Tue 09:00 | 10:30   | Mon 22:30 |           |  10 x 7 | the morning after a night
  incident | June     | Mon 20:00 | Wed 08:00 | 1:15    | Tue 01:15 |           |   5 x 7 | a day after a night
  incident | June     | Mon 06:30 | Tue 10:00 | 4:45    | Mon 16:45 |           |  15 x 7 | the next morning
  incident | June     | Mon 07:00 | Mon 20:00 | 4:45    | Mon 16:45 |           |  15 x 7 | in the evening
  seen     | June     | -         | Mon 15:00 | 11:15   | Mon 11:15 |           |  20 x 4 | a stock, a stop
  seen     | June     | -         | Mon 08:00 | 7:45    | Mon 07:45 |           |  10 x 4 | a stock, a stop
  seen     | June     | -         | Tue 08:00 | 4p      | Mon 16:00 |           |   5 x 4 | the evening before
  seen     | June     | -         | Tue 00:25 | 11:55   | Mon 23:55 |           |   3 x 4 | from before midnight
  end      | June     | Mon 07:00 | Mon 18:00 | 3:45    | Mon 15:45 |           | 800 x 5 | of a day
  end      | June     | Mon 20:00 | Tue 08:00 | 4       | Tue 04:00 |           | 100 x 5 | of a night
  end      | June     | Mon 05:00 | Mon 20:00 | 5:30p   | Mon 17:30 |           |  40 x 5 | of a day of over 12 hours
  end      | June     | Mon 05:15 | Mon 20:00 | 6:15    | Mon 18:15 | Mon 06:15 |  40 x 5 | of a day of over 12 hours
  end      | June     | Mon 07:00 | Mon 20:00 | 7       | Mon 19:00 |           | 200 x 5 | of a day of 12 hours
  end      | November | Sat 20:00 | Sun 08:00 | 4       | Sun 04:00 |           |   2 x 5 | in the night in which an hour is repeated
  limit    | June     | Mon 18:00 | -         | 12:30   | Mon 12:30 |           |  10 x 4 | a shorter time off
  limit    | June     | Mon 15:00 | -         | 9       | Mon 09:00 |           |   5 x 5 | a shorter time off
  limit    | June     | Mon 17:00 | -         | 11      | Mon 11:00 | Mon 23:00 |  15 x 5 | a shorter time off
  limit    | June     | Mon 23:59 | -         | 5       | Mon 17:00 |           |  10 x 6 | the last shifts of a rate
`;

/** The days on which the work of the table lies: an ordinary week, and the nights in which the clocks change. */
const DAYS: Record<string, Record<string, string>> = {
  June: { Sun: '2026-06-07', Mon: '2026-06-08', Tue: '2026-06-09', Wed: '2026-06-10' },
  March: { Sat: '2026-03-07', Sun: '2026-03-08' },
  November: { Sat: '2026-10-31', Sun: '2026-11-01' },
};

/** The props that forms give the field. */
function propsFor(
  field: string,
  start: Date | null,
  now: Date,
): Pick<DateTimeInputProps, 'value' | 'near' | 'startAt' | 'workStartAt' | 'isProposed' | 'isUpperLimit'> {
  if (field === 'end') return { value: null, startAt: start };
  if (field === 'limit') return { value: start, isUpperLimit: true };
  if (field === 'check-in') return { value: now, near: start, isProposed: true };
  if (field === 'mend') return { value: now, workStartAt: start };
  if (['ticket', 'incident', 'seen'].includes(field))
    return { value: now, workStartAt: start, isProposed: true };

  if (field === 'edit') return { value: start };

  return { value: start, near: start };
}

const rows = TABLE.trim()
  .split('\n')
  .slice(1)
  .map((line) => line.split('|').map((cell) => cell.trim()));

test.each(rows)(
  'a %s in %s, with work from %s, typed at %s as "%s", is %s',
  async (field, month, from, enteredAt, typed, meant, readAs) => {
    const read = (text: string) => {
      const [day = '', time = ''] = text.split(' ');
      return text === '-' ? null : instantAt(DAYS[month]?.[day] ?? '', time, CHICAGO);
    };
    const start = read(from);
    const now = read(enteredAt) ?? start ?? new Date();
    const onChange = vi.fn<(at: Date) => void>();
    vi.setSystemTime(now);
    onTestFinished(() => void vi.useRealTimers());

    const { user } = renderKit(
      <DateTimeInput label="At" timeZoneId={CHICAGO} {...propsFor(field, start, now)} onChange={onChange} />,
    );
    await user.clear(screen.getByLabelText('At: time'));
    await user.keyboard(`${typed}{Tab}`);

    // If the user types the time that is there already, nothing changes.
    const at = onChange.mock.lastCall?.[0] ?? start;
    expect(formatInZone(at, 'ddd HH:mm', CHICAGO)).toBe(readAs || meant);
  },
);
