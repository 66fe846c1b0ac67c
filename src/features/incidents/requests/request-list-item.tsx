import type { RecordOf } from '@core/store/record-types';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { markdownText } from '@lib/markup/markdown-text';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem, type ListItemProps } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

interface Props extends ListItemProps {
  request: RecordOf<'incident-request'>;
  /** If true, the row names the driver, for lists with more than one. */
  namesDriver?: boolean;
}

export const RequestListItem = observer(function RequestListItem({ request, namesDriver, ...item }: Props) {
  const formatWhen = useFormatWhen();
  const { startAt, endAt } = request;

  const facts = [
    namesDriver && request.createdBy?.name,
    namesDriver && request.tenderJobScheduleShift?.acceptedTrucker?.companyName,
    formatWhen(startAt, { timeZone: zoneOf(request) }),
    startAt && endAt ? formatHoursMinutes(wholeMinutesBetween(startAt, endAt)) : 'Ongoing',
  ];

  return (
    <ListItem
      title={markdownText(request.description) || 'No description'}
      subtitle={<Facts of={facts} />}
      {...item}
    />
  );
});
