/*
 * Renders plan rows as an exportable table with a Late / On time / Not started verdict and, below
 * a row, the plan's incidents. The verdict is not stored on a plan: startedOf derives it from the
 * plan and the current time, and the table uses it for the order, the exported value and the
 * badge. Plans may arrive before their incidents, in which case the verdict of a past start and
 * the incident count stay blank. Times are formatted in the zone of the plan they belong to.
 */
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { useNow } from '@ui/motion/use-now';
import { TextLink } from '@ui/navigation/text-link';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { type PlanStart, startedOf } from './starts';

/**
 * The keys are the verdicts startedOf can return, so a new verdict needs an entry here. A plan
 * that has not started gets a badge without a tone.
 */
const TONES = { Late: 'orange', 'On time': 'green', 'Not started': undefined } as const;

/** Lists the plans, those that started late first. A row unfolds to the plan's incidents. */
export const StartsTable = observer(function StartsTable({ plans }: { plans: readonly PlanStart[] }) {
  const formatDateTime = useFormatDateTime();
  // One reading of the time serves the sorting and the Started column, so a plan's place and its
  // badge agree within a render.
  const now = useNow();
  // A null time passes through as null instead of being formatted. The incident list relies on
  // this: an end of null falls to the word 'now', as in '7:00 AM to now'.
  const timeOf = (plan: PlanStart, at: Date | null) =>
    at && formatDateTime(at, 'll LT', { timeZone: plan.timeZoneId });

  return (
    <DataTable
      title="Plans"
      isExportable
      size="sm"
      rows={sortBy(plans, (plan) => startedOf(plan, now) !== 'Late', 'startOn', 'startAt')}
      details={{
        labelOf: ({ jobName }) => jobName,
        // A plan without incidents yields false, which React renders as nothing, so no empty list
        // appears.
        render: (plan) =>
          plan.incidents.length > 0 && (
            <List aria-label={`Incidents of ${plan.jobName}`}>
              {plan.incidents.map((incident) => (
                <ListItem
                  key={incident.id}
                  title={incident.description || formatKey(incident.kind)}
                  subtitle={joinPresent(
                    [
                      incident.description && formatKey(incident.kind),
                      joinPresent(
                        [timeOf(plan, incident.startAt), timeOf(plan, incident.endAt) || 'now'],
                        ' to ',
                      ),
                      incident.createdBy,
                    ],
                    ' · ',
                  )}
                />
              ))}
            </List>
          ),
      }}
      columns={[
        {
          header: 'Job',
          // The export uses this value and the screen uses the cell below, so both carry the same
          // chain of fallbacks and must change together.
          value: ({ jobName, jobNumber }) => jobName || jobNumber || 'Unnamed job',
          cell: ({ id, customerId, jobName, jobNumber }) => (
            <TextLink
              to={`${CUSTOMER}.job-production-plans.show`}
              params={{ customer_id: customerId, job_production_plan_id: id }}
            >
              {jobName || jobNumber || 'Unnamed job'}
            </TextLink>
          ),
          wraps: true,
          className: 'min-w-26 sm:min-w-36',
        },
        { header: 'Number', value: ({ jobNumber }) => jobNumber, isWideOnly: true },
        { header: 'Start', value: ({ startAt }) => startAt, cell: (plan) => timeOf(plan, plan.startAt) },
        {
          header: 'Started',
          value: (plan) => startedOf(plan, now),
          cell: (plan) => {
            const started = startedOf(plan, now);
            // An undefined verdict leaves the cell blank: the plan has no planned start, or its
            // incidents are still to come.
            return started && <Badge tone={TONES[started]}>{started}</Badge>;
          },
        },
        {
          header: 'Incidents',
          type: 'number',
          // Before the incidents are loaded, a plan's list is empty just as if it had none.
          // isHeldUp tells the two apart: undefined gives a blank cell, while a loaded plan
          // without incidents gives 0.
          value: ({ incidents, isHeldUp }) => (isHeldUp === undefined ? null : incidents.length),
          isWideOnly: true,
        },
        {
          header: 'Customer',
          value: ({ customer }) => customer,
          className: 'min-w-24 whitespace-normal',
          isWideOnly: true,
        },
        {
          header: 'Planner',
          value: ({ planner }) => planner,
          className: 'min-w-20 whitespace-normal',
          isWideOnly: true,
        },
        {
          header: 'Material Sites',
          value: ({ materialSites }) => materialSites.join(', '),
          className: 'min-w-24 whitespace-normal',
          isWideOnly: true,
        },
        {
          header: 'Materials',
          value: ({ materialTypes }) => materialTypes.join(', '),
          className: 'min-w-24 whitespace-normal',
          isWideOnly: true,
        },
      ]}
    />
  );
});
