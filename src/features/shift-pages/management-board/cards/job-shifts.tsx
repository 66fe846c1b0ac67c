import { SetbackBadge } from '@features/plans/status/setback-badge';
import {
  getUnAssignedDriverShifts,
  getUnAssignedTrailerShifts,
} from '@features/shifts/tenders/dispatch-alerts';
import { formatJobLabel } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { FoldButton } from '@ui/cards/fold-button';
import { NearView } from '@ui/scrolling/near-view';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { ShiftGroup } from '../board-shifts';
import type { Candidate } from '../records/shift-candidates';
import { BoardShiftCard } from './board-shift-card';
import { useShiftName } from './use-shift-name';

/** Shows the shifts of a job. The heading counts those without a driver or a trailer. */
export const JobShifts = observer(function JobShifts({ jobId, shifts }: ShiftGroup) {
  const board = useBoard();
  const job = shifts[0]?.job;
  const title = formatJobLabel(job?.jobProductionPlan) || 'Job without a plan';
  const isOpen = board.shifts.isOpen(jobId);

  const lacking = [
    [getUnAssignedDriverShifts(shifts).length, 'driver'],
    [getUnAssignedTrailerShifts(shifts).length, 'trailer'],
  ] as const;

  return (
    <Card
      title={title}
      subtitle={
        <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <Facts
            of={[
              job?.customer?.companyName,
              job?.materialTypes.map(({ name }) => name).join(', '),
              countOf(shifts.length, 'shift'),
            ]}
          />
          <SetbackBadge plan={job?.jobProductionPlan} />
          {lacking.map(
            ([count, what]) =>
              count > 0 && (
                <Badge key={what} tone="orange">
                  Needs {countOf(count, what)}
                </Badge>
              ),
          )}
        </span>
      }
      actions={
        <FoldButton
          isOpen={isOpen}
          label={`Shifts of ${title}`}
          onClick={() => board.shifts.toggleGroup(jobId)}
        />
      }
    >
      {isOpen && (
        <ul aria-label={title} className="@container divide-y">
          {shifts.map((shift) => (
            <Row key={shift.id} shift={shift} />
          ))}
        </ul>
      )}
    </Card>
  );
});

const Row = observer(function Row({ shift }: { shift: Candidate }) {
  const { drag } = useBoard();
  const { name } = useShiftName(shift);

  return (
    <NearView as="li" height={56} placeholder={name} isKept={drag.wasLastPickedUp(`shift-${shift.id}`)}>
      <BoardShiftCard shift={shift} />
    </NearView>
  );
});
