import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import type { DayProps } from '../active-day';
import { SettingCard } from './setting-card';

const STATUSES = {
  editing: 'Not yet submitted for review. Check saved ticket and submit for review.',
  rejected:
    'Submitted ticket has been rejected due to missing/incorrect information. Re-check, review rejection comments (if any), and submit again.',
  submitted: 'The ticket is pending review. No action required.',
  accepted: 'The ticket has been accepted.',
};

export const HelpCard = observer(function HelpCard({ day }: DayProps) {
  const branchTexts = uniq(compact(day.driverDays.map(({ trucker }) => trucker?.broker?.helpText)));

  return (
    <SettingCard title="Help" shownBy="isShowingDriverDayHelp">
      <List aria-label="What a ticket's status means">
        {Object.entries(STATUSES).map(([status, text]) => (
          <ListItem key={status} title={<StatusBadge status={status} />} subtitle={text} />
        ))}
      </List>
      {branchTexts.map((text) => (
        <CardBody key={text} className="wrap-anywhere whitespace-pre-line">
          {text}
        </CardBody>
      ))}
    </SettingCard>
  );
});
