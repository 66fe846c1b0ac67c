import { useService } from '@core/services/use-service';
import { CrewRequirementsAlert } from '@features/crews/crew-day/crew-requirements-alert';
import type { Day } from '@lib/dates/day';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { OwnAssignments } from './own-assignments';
import { PutOffJobs } from './put-off-jobs';

/** Lists the day's crews. The card is open at first for users who work on crews themselves. */
export const Crews = observer(function Crews({ date }: { date: Day }) {
  const { isLaborer } = useService(SessionUser);
  const [isOpen, setIsOpen] = useState(isLaborer);

  return (
    <>
      <PutOffJobs date={date} />
      <OwnAssignments date={date} />
      <CrewRequirementsAlert selectedDate={date} {...{ isOpen, setIsOpen }} />
    </>
  );
});
