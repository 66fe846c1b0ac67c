import { formatJobLabel } from '@lib/labels/job-labels';
import type { Maybe } from '@lib/values/presence';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

interface Props {
  plan: { id: string; jobName: Maybe<string>; jobNumber: Maybe<string> };
}

/** Tells a member of the crew that the job was called off. */
export const CalledOffJob = observer(function CalledOffJob({ plan }: Props) {
  return <AlertBox title={<>{formatJobLabel(plan)} was called off</>}>Do not report for it.</AlertBox>;
});
