import { useParam } from '@core/router/use-route';
import { AssignmentStatusCard } from '@features/shift-pages/management-board/status/assignment-status-card';
import { TRUCKER } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { FoldButton } from '@ui/cards/fold-button';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { EarlierUnsentCards, RecentFeedback, TimeCardStatus, UpcomingShifts } from '../sections';

export const DashboardView = observer(function DashboardView() {
  const truckerId = useParam('trucker_id');
  const [isStatusExpanded, setStatusExpanded] = useState(true);

  return (
    <PageLayout
      title="Dashboard"
      icon="report"
      actions={
        <BtnLinkTo to={`${TRUCKER}.shifts.management`} variant="primary">
          Manage Shifts
        </BtnLinkTo>
      }
    >
      <AssignmentStatusCard
        truckerId={truckerId}
        isExpanded={isStatusExpanded}
        onToggle={setStatusExpanded}
      />
      <Section title="Time Card Status" subtitle="Shifts of today and the three days before">
        <TimeCardStatus truckerId={truckerId} />
      </Section>
      <EarlierUnsentCards truckerId={truckerId} />

      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Upcoming Shifts">
          <UpcomingShifts truckerId={truckerId} />
        </Card>
        <Section title="Recent Feedback">
          <RecentFeedback truckerId={truckerId} />
        </Section>
      </div>
    </PageLayout>
  );
});

function Section({ title, subtitle, children }: { title: string; subtitle?: string; children: ReactNode }) {
  const [isExpanded, setExpanded] = useState(true);

  return (
    <Card
      title={title}
      subtitle={subtitle}
      actions={<FoldButton isOpen={isExpanded} label={title} onClick={() => setExpanded(!isExpanded)} />}
    >
      {isExpanded && children}
    </Card>
  );
}
