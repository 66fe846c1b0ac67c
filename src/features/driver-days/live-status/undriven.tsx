import { sortByDate } from '@lib/dates/compare-dates';
import { formatJobLabel } from '@lib/labels/job-labels';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import type { BoardProps } from './status-board';

/** The shifts that nobody drives yet. A drafted driver has not been told. */
export const Undriven = observer(function Undriven({ board }: BoardProps) {
  const formatDateTime = useFormatDateTime();
  const shifts = sortByDate(
    board.shifts.filter(({ driverId }) => !driverId),
    'startAt',
  );
  if (shifts.length === 0) return null;

  return (
    <Card shouldAnimate={false}>
      <CardSection title="Without a Driver" summary={shifts.length} tone="yellow">
        <List aria-label="Shifts without a driver">
          {shifts.map((shift) => (
            <ListItem
              key={shift.id}
              title={formatJobLabel(shift.jobProductionPlan)}
              subtitle={formatDateTime(shift.startAt, 'LT', { timeZone: shift.timeZoneId })}
              aside={
                shift.sellerOperationsContactDraft ? (
                  <Badge tone="yellow">Drafted: {shift.sellerOperationsContactDraft.name}</Badge>
                ) : (
                  <Badge tone="red">Unassigned</Badge>
                )
              }
            />
          ))}
        </List>
      </CardSection>
    </Card>
  );
});
