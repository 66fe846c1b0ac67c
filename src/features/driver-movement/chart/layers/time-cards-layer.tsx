import type { RecordOf } from '@core/store/record-types';
import { minutesOf } from '@features/driver-movement/tracks/track';
import { paletteColor } from '@lib/colors/palette';
import { colorForStatus } from '@lib/colors/status-colors';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatKey } from '@lib/labels/key-labels';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { draftsBy } from '../editing/moved-times';
import { PseudoTimeCard } from '../editing/pseudo-time-card';
import { Bar } from './bar';
import { Grip, TimeHandle } from './time-handle';
import type { LayerProps } from './track-layer';

const ENDS = [
  ['startAt', 'Time card start'],
  ['endAt', 'Time card end'],
] as const;

/** Draws each time card as a bar. If the card can still be edited, the user can drag its ends. */
export const TimeCardsLayer = observer(function TimeCardsLayer({
  chart,
  frame,
  y,
}: LayerProps & { y: number }) {
  const [draftOf] = useState(() =>
    draftsBy(
      (card: RecordOf<'time-card'>) => new PseudoTimeCard(card, () => chart.props.afterTimeCardSave?.()),
    ),
  );

  return chart.props.timeCards?.map(draftOf).map((card) => {
    const [startAt, endAt] = [card.timeOf('startAt'), card.timeOf('endAt')];
    const color = card.isValid ? colorForStatus(card.record.status) : 'red';
    const range = startAt && endAt && { startAt, endAt };
    const text = range ? `${formatKey(card.record.status)} · ${formatHoursMinutes(minutesOf(range))}` : '';

    return (
      <g key={card.record.clientId}>
        {range && <Bar {...{ frame, range, y, color, text }} label="Time card" />}

        {ENDS.map(([end, label]) => {
          const at = card.timeOf(end);
          if (!at || !card.isMovable || chart.props.isReadOnly) return null;

          return (
            <TimeHandle
              key={end}
              {...{ frame, label, at, y }}
              isMoved={!!card.moved?.[end]}
              onMove={(time) => card.move(end, time)}
              onDrop={card.saveTask.start}
              onCancel={() => card.reset()}
            >
              <Grip color={paletteColor(color)} />
            </TimeHandle>
          );
        })}
      </g>
    );
  });
});
