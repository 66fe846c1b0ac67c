import { formatInZone } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import { humanize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { lookUp } from '@lib/values/objects';
import type { ScheduleChangeEntry } from '@records/plans/changes/job-production-plan-schedule-change';
import { Icon } from '@ui/icons/icon';
import { EmptyState } from '@ui/states/empty-state';
import { Fragment } from 'react';
import { processedScheduleChanges } from './schedule-change-rules';

const THINGS = {
  LaborRequirement: 'labor requirement',
  EquipmentRequirement: 'equipment requirement',
  JobScheduleShift: 'trucker shift',
};

const PLAN_TIMES = { start_at: 'Material site start', job_site_start_at: 'Job site start' };

/** The parts of a time, and what is written after each. */
const TIME_PARTS = Object.entries({ hh: ':', mm: ' ', A: ' ', YYYY: '/', MM: '/', DD: '' });

function labelOf({ class_name: className, attribute }: ScheduleChangeEntry, count: number): string {
  const thing = lookUp(THINGS, className);
  if (!thing) return lookUp(PLAN_TIMES, attribute) ?? humanize(attribute);

  return countOf(count, thing) + (attribute === 'start_at' ? '' : ` (${humanize(attribute).toLowerCase()})`);
}

function ChangedTime({ at, against, zone }: { at: string | null; against: string | null; zone: Zone }) {
  if (!at) return <span>Not set</span>;

  return (
    <span>
      {TIME_PARTS.map(([pattern, separator]) => {
        const text = formatInZone(at, pattern, zone);
        const isSame = text === formatInZone(against, pattern, zone);

        return (
          <Fragment key={pattern}>
            {isSame ? text : <strong className="font-bold text-danger-ink">{text}</strong>}
            {separator}
          </Fragment>
        );
      })}
    </span>
  );
}

/** Scrolls to the changes. In a dialog on a phone, they appear below the visible part. */
function reveal(list: HTMLElement | null): void {
  list?.scrollIntoView({ block: 'nearest' });
}

interface Props {
  scheduleChanges: readonly ScheduleChangeEntry[];
  timeZoneId: Zone;
}

export function ScheduleChangePreview({ scheduleChanges, timeZoneId }: Props) {
  if (scheduleChanges.length === 0) return <EmptyState isCompact title="Nothing would change" />;

  return (
    <ul ref={reveal} aria-label="Changes" className="divide-y rounded-card border text-[0.8125rem]">
      {processedScheduleChanges(scheduleChanges).map(({ key, entry, count }) => (
        <li key={key} className="flex flex-wrap items-center justify-between gap-x-4 px-3 py-1.5">
          <span className="font-medium">{labelOf(entry, count)}</span>

          <span className="flex flex-wrap items-center gap-x-2 text-ink-muted tabular-nums">
            <ChangedTime at={entry.before} against={entry.before} zone={timeZoneId} />
            <Icon name="arrow-right" size="sm" label="becomes" />
            <ChangedTime at={entry.after} against={entry.before} zone={timeZoneId} />
          </span>
        </li>
      ))}
    </ul>
  );
}
