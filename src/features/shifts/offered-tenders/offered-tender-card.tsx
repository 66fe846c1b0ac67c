import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { saveAction } from '@data/persistence/save-action';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { formatJobLabel } from '@lib/labels/job-labels';
import { statusAction } from '@lib/labels/status-labels';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { UiStorage } from '@platform/storage/ui-storage';
import { haulDirection } from '@records/plans/materials/planned-materials';
import { setbackOf } from '@records/plans/status/setback-of';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { ServerErrors } from '@ui/errors/server-errors';
import { followUp } from '@ui/forms/follow-up';
import { List } from '@ui/lists/list';
import { MapView } from '@ui/maps/map-view';
import { TextLink } from '@ui/navigation/text-link';
import { Facts } from '@ui/text/facts';
import { when } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { isStillOffered } from '../tenders/is-still-offered';
import { tenderLink } from '../tenders/tender-link';
import { OfferedShiftRow } from './offered-shift-row';
import type { OfferedPlanMaterial, OfferedTender } from './records/offered-tender';
import { OFFERED_TENDER } from './trucker-offered-tenders';

const MAP_FLAG = 'isOfferedTendersMapCollapsed';
const MAP_MARGIN = 0.01;

const ANSWERS = {
  accepted: { type: 'tender-acceptance', variant: 'primary' },
  rejected: { type: 'tender-rejection', variant: 'danger' },
} as const;

const AFTER_ANSWER = [
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.seller-operations-contact',
  'tender-job-schedule-shifts.job-schedule-shift',
  'tender-job-schedule-shifts.job-schedule-shift.accepted-broker-tender-job-schedule-shift',
];

interface Props {
  tender: OfferedTender;
  afterSave?: (tender: OfferedTender) => void;
}

const titleOf = ({ id, job }: OfferedTender) => formatJobLabel(job?.jobProductionPlan) || `Tender #${id}`;

/** Trucks load asphalt at the plant, but they bring millings there. One plan can have both. */
const stopLabel = ({ materialType }: OfferedPlanMaterial) =>
  haulDirection(materialType?.startSiteType) === 'inbound' ? 'Deliver to' : 'Load at';

/** An open offer, with all that a trucker needs to answer it. */
export const OfferedTenderCard = observer(function OfferedTenderCard({ tender, afterSave }: Props) {
  const storage = useService(UiStorage);
  const isMapCollapsed = storage.get(MAP_FLAG) === true;

  const { jobSite, customer, dispatchInstructions, jobProductionPlan: plan } = tender.job ?? {};
  const hauls = plan?.jobProductionPlanMaterialTypes ?? [];
  const materialSites = uniq(compact(hauls.map(({ materialSite }) => materialSite)));
  const stops = uniqBy(
    hauls.filter(({ materialSite }) => materialSite),
    (haul) => `${stopLabel(haul)} ${haul.materialSite?.id ?? ''}`,
  );
  const bounds = boundsOf(compact([jobSite, ...materialSites].map(latLngOfSite)), MAP_MARGIN);
  const title = titleOf(tender);

  return (
    <Card
      title={<TextLink {...tenderLink(tender)}>{title}</TextLink>}
      subtitle={<Facts of={[setbackOf(plan), customer?.companyName]} />}
      actions={
        bounds && (
          <Btn variant="ghost" size="sm" onClick={() => storage.set(MAP_FLAG, !isMapCollapsed)}>
            {isMapCollapsed ? 'Show Map' : 'Hide Map'}
          </Btn>
        )
      }
    >
      {bounds && !isMapCollapsed && (
        <MapView label={`Sites of ${title}`} bounds={bounds} className="h-40">
          {jobSite && <SiteMarker site={jobSite} icon="job-site" />}
          {materialSites.map((site) => (
            <SiteMarker key={site.id} site={site} icon="material-site" />
          ))}
        </MapView>
      )}

      {stops.map((haul) => (
        <CardRow key={haul.id} label={stopLabel(haul)}>
          {joinPresent([haul.materialSite?.name, haul.materialType?.name], ' · ')}
        </CardRow>
      ))}
      <CardRow label="Job site">{joinPresent([jobSite?.name, jobSite?.addressBrief], ' · ')}</CardRow>
      {dispatchInstructions && (
        <CardRow label="Instructions">
          <span className="whitespace-pre-line">{dispatchInstructions}</span>
        </CardRow>
      )}

      <List aria-label="Offered shifts">
        {tender.openShifts.map((shift) => (
          <OfferedShiftRow key={shift.id} shift={shift} tender={tender} />
        ))}
      </List>

      <AnswerBar tender={tender} afterSave={afterSave} />
    </Card>
  );
});

const AnswerBar = observer(function AnswerBar({ tender, afterSave }: Props) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const [newStatusAction, setNewStatusAction] = useState<keyof typeof ANSWERS>();
  const answer = newStatusAction && ANSWERS[newStatusAction];
  const verb = newStatusAction && statusAction(newStatusAction);

  const countShifts = () => countOf(tender.openShifts.length, 'shift');
  const reportAnswer = () =>
    flashMessages.success(`${titleOf(tender)}: ${countShifts()} ${newStatusAction ?? ''}`);

  const changeStatusTask = useTask({ policy: 'drop', captureErrors: true }, function* (): Flow {
    if (!answer) return;

    const isAnswered = yield* toTheEnd(tender, function* () {
      const reloadShifts = () => tender.reloadRelationship('tenderJobScheduleShifts');
      if (!(yield* isStillOffered(tender, reloadShifts))) return false;

      const action = store.create(answer.type);
      action.pointAt('tender', tender);
      try {
        yield* saveAction(action, () => tender.reload());
      } catch (failure) {
        // Only the response was lost, if a refresh has shown the answer by now.
        if (tender.status !== newStatusAction) throw failure;
      }

      reportAnswer();
      return true;
    });
    if (!isAnswered) return;

    try {
      yield* followUp(tender, () =>
        store.query(OFFERED_TENDER, { filter: { id: tender.id }, include: AFTER_ANSWER }),
      );
      setNewStatusAction(undefined);
    } finally {
      // This must come last. The answered offer leaves the list, and that removes the card and cancels this task.
      afterSave?.(tender);
    }
  });

  // If only the response was lost, the next refresh removes the answered offer. The user then reads that the answer did arrive.
  const hasFailed = changeStatusTask.serverErrors.length > 0;
  const reportLateAnswer = useEffectEvent(reportAnswer);
  useEffect(
    () => (hasFailed ? when(() => tender.status === newStatusAction, reportLateAnswer) : undefined),
    [hasFailed, tender, newStatusAction],
  );

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      {answer && <ServerErrors errors={changeStatusTask.serverErrors} />}
      <div className="flex flex-wrap items-center justify-end gap-2">
        {answer && (
          <output className="mr-auto font-medium">
            {verb} {countShifts()}?
          </output>
        )}
        {/* "Back" takes the place of the pressed button, so that a double tap never answers an offer. */}
        <div className="grid grid-cols-2 gap-2 max-sm:w-full sm:w-64">
          {(['rejected', 'accepted'] as const).map((status) =>
            answer && status !== newStatusAction ? (
              <Btn
                key={status}
                variant={answer.variant}
                isPending={changeStatusTask.isRunning}
                onClick={() => changeStatusTask.start()}
              >
                {`Yes, ${verb ?? ''}`}
              </Btn>
            ) : (
              <Btn
                key={status}
                variant={!answer && status === 'accepted' ? 'primary' : 'secondary'}
                isDisabled={changeStatusTask.isRunning}
                onClick={() => setNewStatusAction(answer ? undefined : status)}
              >
                {answer ? 'Back' : statusAction(status)}
              </Btn>
            ),
          )}
        </div>
      </div>
    </CardBody>
  );
});
