import type { LinkTarget } from '@core/router/link-target';
import { useViewState } from '@core/views/use-view-state';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { BRANCH } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { DayGaps } from '../day-gaps/day-gaps';
import type { ApprovalsState } from './approvals-state';
import { cardLink } from './card-columns';

const DAY_GAPS = [
  { gap: 'minimum', text: 'below the minimum' },
  { gap: 'overtime', text: 'with other overtime than worked' },
  { gap: 'overlap', text: 'with overlapping cards' },
] as const;

/** Names what the chosen cards lack before they are approved or billed, and leads there. It holds nobody up. */
export const CardGaps = observer(function CardGaps({ state }: { state: ApprovalsState }) {
  const formatWhen = useFormatWhen();
  const cards = state.filteredTimeCards.filter(
    (card) => state.selection.has(card) && (card.status === 'submitted' || card.isToBeBilled),
  );
  const gaps = useViewState(DayGaps, {
    shiftIds: compact(cards.map(({ tenderJobScheduleShiftId: id }) => id)),
  });
  const unpriced = cards.filter(({ lacksRate }) => lacksRate);

  return (
    <>
      {DAY_GAPS.map(({ gap, text }) => {
        const days = gaps.daysWith(gap);

        return (
          <GapMenu
            key={gap}
            label={`${countOf(days.length, 'day')} ${text}`}
            items={days.map((day) => ({
              id: day.id,
              name: joinPresent([day.driver?.name, formatWhen(day.startOn)], ' · '),
              link: {
                to: `${BRANCH}.driver-days.show`,
                params: { trucker_shift_set_id: day.id },
              },
            }))}
          />
        );
      })}
      <GapMenu
        label={`${countOf(unpriced.length, 'card')} without a rate`}
        items={unpriced.map((card) => ({
          id: card.id,
          name: joinPresent(
            [
              card.jobScheduleShift?.assignment.driver_name,
              formatWhen(card.startAt, { timeZone: zoneOf(card.jobScheduleShift ?? card) }),
            ],
            ' · ',
          ),
          link: cardLink(card),
        }))}
      />
    </>
  );
});

interface GapItem {
  id: string;
  name: Maybe<string>;
  link: LinkTarget;
}

function GapMenu({ label, items }: { label: string; items: readonly GapItem[] }) {
  if (items.length === 0) return null;

  return (
    <Menu
      placement="bottom start"
      trigger={
        <Btn size="sm" tone="yellow" iconEnd="chevron-down">
          {label}
        </Btn>
      }
    >
      {items.map(({ id, name, link }) => (
        <MenuItem key={id} link={link} isName>
          {name || `#${id}`}
        </MenuItem>
      ))}
    </Menu>
  );
}
