import { formatDay } from '@lib/dates/format-in-zone';
import { sumBy } from '@lib/numbers/statistics';
import { Btn } from '@ui/buttons/btn';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import { useState } from 'react';
import type { ForecastDay } from './forecast-day';

type Window = 'day' | 'night' | 'total';

const CELL_TYPES: readonly { window: Window; header: string; tone: Tone; look: string }[] = [
  { window: 'day', header: 'Day', tone: 'orange', look: 'bg-tone-soft text-tone-ink' },
  { window: 'night', header: 'Night', tone: 'blue', look: 'bg-tone-soft text-tone-ink' },
  { window: 'total', header: 'Overall', tone: 'grey', look: 'bg-tone-soft font-semibold text-ink' },
];

interface Props {
  days: readonly ForecastDay[];
  windows?: readonly Window[];
}

/** Shows the trucks for each date. A second table shows the kinds of trailer, for the selected date or for all dates. */
export function ForecastTables({ days, windows = ['day', 'night', 'total'] }: Props) {
  const [selectedDay, setSelectedDay] = useState<string>();
  const chosen = days.filter(({ date }) => date === selectedDay);
  const counted = chosen.length > 0 ? chosen : days;

  const trailers = (days[0]?.counts ?? []).map(({ trailerClassification }, index) => ({
    id: trailerClassification.id ?? 'any',
    name: trailerClassification.name,
    day: sumBy(counted, (day) => day.counts[index]?.day),
    night: sumBy(counted, (day) => day.counts[index]?.night),
    total: sumBy(counted, (day) => day.counts[index]?.total),
  }));

  function figures<Item extends Record<Window, number>>(): Column<Item>[] {
    return CELL_TYPES.filter(({ window }) => windows.includes(window)).map(
      ({ window, header, tone, look }) => ({
        header,
        type: 'number',
        total: 'sum',
        value: (item) => item[window],
        cell: (item) => (
          <span
            data-tone={tone}
            className={cn('inline-block min-w-10 rounded-control px-2 py-0.5', item[window] > 0 && look)}
          >
            {item[window]}
          </span>
        ),
      }),
    );
  }

  return (
    <>
      <DataTable
        title="Trucks by Date"
        isExportable
        rows={days}
        rowKey={({ date }) => date}
        columns={[
          {
            header: 'Date',
            value: ({ date }) => date,
            cell: ({ date }) => (
              <Btn
                size="sm"
                variant={date === selectedDay ? 'soft' : 'ghost'}
                className="print:inline-flex"
                aria-pressed={date === selectedDay}
                onClick={() => setSelectedDay(date === selectedDay ? undefined : date)}
              >
                {formatDay(date, 'ddd, MMM D')}
              </Btn>
            ),
          },
          ...figures<ForecastDay>(),
        ]}
      />
      <DataTable
        title={
          chosen[0] ? `Trailers on ${formatDay(chosen[0].date, 'dddd, MMMM D')}` : 'Trailers on All Dates'
        }
        isExportable
        rows={trailers}
        emptyText="No trucks are planned"
        columns={[{ header: 'Trailer', value: ({ name }) => name }, ...figures<(typeof trailers)[number]>()]}
      />
    </>
  );
}
