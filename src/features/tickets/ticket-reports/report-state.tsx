import type { RecordOf } from '@core/store/record-types';
import { joinPresent } from '@lib/text/join';
import { isObject } from '@lib/values/objects';
import { compact, isPresent, presence } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

export interface ReportProps {
  report: RecordOf<'ticket-report'>;
}

/**
 * Returns the errors that kept the server from reading the whole report. The server sends each as a text, or as an object with
 * one.
 */
export function problemsOf({ transformError, transformResult }: ReportProps['report']): string[] {
  const errors = (transformResult?.errors ?? []).map((error) =>
    isObject(error) ? joinPresent(Object.values(error).filter(isPresent).map(String), ': ') : String(error),
  );
  return compact([presence(transformError), ...errors]);
}

export const ReportState = observer(function ReportState({ report }: ReportProps) {
  if (problemsOf(report).length > 0) return <Badge tone="red">Not read</Badge>;
  if (!report.transformResult) return <Badge>Being read</Badge>;

  const dispatch = report.latestTicketReportDispatch;
  if (!dispatch) return <Badge tone="yellow">Not dispatched</Badge>;
  return dispatch.isFulfilled ? <Badge tone="green">Fulfilled</Badge> : <Badge tone="blue">Dispatched</Badge>;
});
