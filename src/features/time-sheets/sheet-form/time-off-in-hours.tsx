import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import {
  type Absence,
  absenceDuring,
  type Absences,
  loadAbsencesOfDay,
} from '@features/plans/crew-clashes/absences';
import { compact, type Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { describePeriod } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';
import type { TimeSheetForm } from './time-sheet-form';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  sheets: readonly { subjectId: string; title: string; form: TimeSheetForm }[];
}

/**
 * Names the people and machines whose hours include time off. It is often entered only the day after, and the proposed hours last until
 * the planned end.
 */
export const TimeOffInHours = observer(function TimeOffInHours({ plan, sheets }: Props) {
  const formatter = useService(DateTimeFormatter);
  const absences = useComputedTask([plan.startOn, plan.customer] as const, ([day, customer]) =>
    orIfFailed(loadAbsencesOfDay(plan, day, compact([customer])), undefined),
  );

  const away = sheets.flatMap(({ subjectId, title, form }) => {
    const absence = absences.value && absenceIn(form, absences.value);
    return absence ? [{ subjectId, title, when: describePeriod(absence, zoneOf(absence), formatter) }] : [];
  });
  if (away.length === 0) return null;

  return (
    <AlertBox title="Away or out of service during these hours">
      {away.map(({ subjectId, title, when }) => (
        <p key={subjectId}>
          {title}: {when}
        </p>
      ))}
    </AlertBox>
  );
});

function absenceIn({ subject, keptLineItems }: TimeSheetForm, absences: Absences): Maybe<Absence> {
  if (!subject?.isA('crew-requirement')) return undefined;
  const ofKind = subject.isA('labor-requirement') ? absences.laborers : absences.equipment;

  return keptLineItems
    .map(({ startAt, endAt }) => absenceDuring(ofKind, subject.resource?.resourceIdentifier, startAt, endAt))
    .find(Boolean);
}
