import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { IncidentActionItems } from '@features/incident-pages/incident/page/incident-action-items';
import { PlanProduction } from '@features/incident-pages/incident/page/plan-production';
import { IncidentFacts, IncidentTags } from '@features/incidents/lists/list/incident-row';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { LISTED_INCIDENT_STATUSES } from '@records/incidents/report/report-query';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import type { IncidentsFeed } from './incidents-feed';

interface Props {
  feed: IncidentsFeed;
  incident: ReportIncident;
}

/** Shows the open incident of the feed. The buttons come first, so that they stay in place when the next incident opens. */
export const FeedIncident = observer(function FeedIncident({ feed, incident }: Props) {
  const { screen } = feed.props;

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card shouldAnimate={false}>
        <CardBody className="flex flex-wrap gap-2">
          <Btn className="lg:hidden" onClick={() => feed.select(undefined)}>
            List
          </Btn>
          <Btn onClick={() => feed.step(-1)}>Previous</Btn>
          <Btn onClick={() => feed.step(1)}>Next</Btn>
          <Btn
            variant="primary"
            icon="check"
            className="ml-auto max-sm:w-full"
            isPending={feed.closeAndNextTask.isRunning}
            onClick={() => feed.closeAndNextTask.start(incident)}
          >
            Close and Next
          </Btn>
        </CardBody>

        <CardBody className="space-y-2">
          <h2 aria-live="polite" className="text-lg font-semibold wrap-anywhere">
            {incident.title}
          </h2>
          <div className="text-sm text-ink-muted">
            <IncidentFacts incident={incident} />
          </div>
          <Markdown text={incident.description} keepLineBreaks />
          <IncidentTags incident={incident} />
        </CardBody>

        <CardRow label="Customer">{incident.customer?.companyName}</CardRow>
        <CardRow label="Reported by">{incident.createdById ? incident.createdBy?.name : 'Bot'}</CardRow>

        <CardBody className="flex flex-wrap items-end justify-between gap-2">
          <Select<string>
            label="Incident status"
            className="w-44"
            options={keyOptions(LISTED_INCIDENT_STATUSES)}
            value={incident.status}
            onChange={(status: string) => feed.changeStatusTask.start(incident, status)}
          />
          <BtnLinkTo {...incident.showLink}>Open Incident</BtnLinkTo>
        </CardBody>
      </Card>

      {/* The key makes a new list for each incident. Otherwise, the user could add an item to the previous one while this one loads. */}
      <FeedActionItems key={incident.id} feed={feed} incidentId={incident.id} />
      {incident.jobProductionPlanId && (
        <PlanProduction
          planId={incident.jobProductionPlanId}
          isChartOnly
          isOpen={screen.isChartOpen}
          onToggle={(isOpen) => screen.changeParam('isShowingMonitoringChart', String(isOpen))}
        />
      )}
    </div>
  );
});

const FeedActionItems = observer(function FeedActionItems({
  feed,
  incidentId,
}: {
  feed: IncidentsFeed;
  incidentId: string;
}) {
  const store = useService(Store);
  const found = useComputedTask(incidentId, (id) => store.find('incident', id, { include: 'subject' }));

  return (
    <Loaded from={found} skeleton={<Card title="Action Items" isLoading />}>
      {(incident) => (
        <IncidentActionItems
          incident={incident}
          afterAdd={() => feed.reloadIncidentTask.start(incident.id)}
        />
      )}
    </Loaded>
  );
});
