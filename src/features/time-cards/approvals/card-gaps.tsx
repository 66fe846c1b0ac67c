import { useViewState } from '@core/views/use-view-state';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { BRANCH } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem, MenuSection } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { timeCardLink } from '../card-lists/time-card-link';
import { DayGaps } from '../day-gaps/day-gaps';
import type { ApprovalCard } from './records/approval-card';

const DAY_GAPS = [
  { gap: 'minimum', noun: 'missed minimum', title: 'Earned less than guaranteed' },
  { gap: 'allocation', noun: 'outdated shortfall', title: 'Allocated for other hours or rates' },
  { gap: 'overtime', noun: 'overtime mismatch', title: 'Other overtime than was worked' },
  { gap: 'overlap', noun: 'overlap', title: 'Cards of the same time' },
] as const;

/** Lists what the cards lack before they are approved or billed, with links. The user can still go on. */
export const CardGaps = observer(function CardGaps({ cards }: { cards: readonly ApprovalCard[] }) {
  const formatWhen = useFormatWhen();
  const days = useViewState(DayGaps, {
    shiftIds: compact(cards.map(({ tenderJobScheduleShiftId: id }) => id)),
  });

  const groups = [
    // This comes first, because a missing rate also stops the invoices of other cards.
    {
      noun: 'missing rate',
      title: 'No rate in the rate agreements',
      items: cards
        .filter(({ missingRate }) => missingRate)
        .map((card) => ({
          id: card.id,
          name: joinPresent(
            [
              card.jobScheduleShift?.assignment.driver_name,
              formatWhen(card.startAt, { timeZone: zoneOf(card.jobScheduleShift ?? card) }),
              card.missingRate,
            ],
            ' · ',
          ),
          link: timeCardLink(card, 'customer'),
        })),
    },
    ...DAY_GAPS.map(({ gap, ...group }) => ({
      ...group,
      items: days.daysWith(gap).map((day) => ({
        id: day.id,
        name: joinPresent([day.driver?.name, formatWhen(day.startOn)], ' · '),
        link: { to: `${BRANCH}.driver-days.show`, params: { trucker_shift_set_id: day.id } } as const,
      })),
    })),
  ].filter(({ items }) => items.length > 0);
  if (groups.length === 0) return null;

  return (
    <Menu
      placement="bottom start"
      trigger={
        <Btn
          tone="yellow"
          icon="exclamation-triangle"
          iconEnd="chevron-down"
          className="h-auto min-h-control py-1 text-left whitespace-normal"
        >
          {groups.map(({ noun, items }) => countOf(items.length, noun)).join(' · ')}
        </Btn>
      }
    >
      {groups.map(({ title, items }) => (
        <MenuSection key={title} title={title}>
          {items.map(({ id, name, link }) => (
            <MenuItem key={id} link={link} isName>
              {name || `#${id}`}
            </MenuItem>
          ))}
        </MenuSection>
      ))}
    </Menu>
  );
});
