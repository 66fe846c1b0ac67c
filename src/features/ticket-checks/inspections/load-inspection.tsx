import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { Store } from '@data/store/store';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { NetworkStatus } from '@platform/network/network-status';
import { inspectionOf } from '@records/tickets/inspection-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { InspectionsManager } from './inspections-manager';
import { RejectionDialog } from './rejection-dialog';
import { SiteEventDialog } from './site-event-dialog';
import { type InspectedLoad, type Inspection, StagedPhotos, type StagedWork } from './staged-work';

interface Props {
  load: InspectedLoad;
  /** The inspector's position, which is stored with the events that they record. */
  position?: { lat: number; lng: number };
  canInspect: boolean;
}

/** A load's verdict and the inspector's buttons. It reads only what is loaded, so it works offline. */
export const LoadInspection = observer(function LoadInspection({ load, position, canInspect }: Props) {
  const manager = useService(InspectionsManager);
  const [dialog, setDialog] = useState<'rejection' | 'event' | null>(null);
  const inspection = inspectionOf(useService(Store), load.id);
  const unsent = manager.unsentFor(load.id);
  const isDecided = inspection !== undefined || manager.buildInspection(load.id).shouldSave;
  const close = () => setDialog(null);

  const removeTask = useTask({ policy: 'drop' }, function* () {
    const question = { title: 'Remove this inspection?', confirmLabel: 'Remove', isDestructive: true };
    if (inspection && (yield* manager.use(Confirm).ask(question))) manager.stageDestroyInspection(inspection);
  });

  return (
    <div className="grid grid-cols-1 gap-3">
      {inspection ? (
        <Verdict inspection={inspection} load={load} />
      ) : (
        !isDecided && <p className="text-ink-subtle">Not inspected yet.</p>
      )}

      {unsent.map((work, index) => (
        <UnsentWork key={index} work={work} />
      ))}

      {canInspect && (
        <div className="flex flex-wrap gap-2">
          {!isDecided && (
            <Btn variant="primary" icon="check" onClick={() => manager.accept(load.id)}>
              Accept
            </Btn>
          )}
          <Btn onClick={() => setDialog('rejection')}>
            {inspection?.tonsRejected ? 'Edit Rejection' : 'Reject'}
          </Btn>
          <Btn onClick={() => setDialog('event')}>Record Event</Btn>
          {inspection && (
            <Btn variant="ghost" onClick={removeTask.start}>
              Remove Inspection
            </Btn>
          )}
        </div>
      )}

      {dialog === 'rejection' && <RejectionDialog load={load} onClose={close} />}
      {dialog === 'event' && <SiteEventDialog ticketId={load.id} position={position} onClose={close} />}
    </div>
  );
});

const Verdict = observer(function Verdict({
  inspection,
  load,
}: {
  inspection: Inspection;
  load: InspectedLoad;
}) {
  const { tonsAccepted, tonsRejected } = inspection;
  const rejection = tonsRejected ? inspection.materialTransactionInspectionRejections[0] : undefined;

  return (
    <div className="flex flex-wrap items-center gap-2">
      <Badge tone="green">
        {floatEqual(tonsAccepted, load.tons)
          ? 'All tons accepted'
          : `${formatNumber(tonsAccepted, { precision: 2 })} tons accepted`}
      </Badge>
      {Boolean(tonsRejected) && (
        <Badge tone="red">{formatNumber(tonsRejected, { precision: 2 })} tons rejected</Badge>
      )}
      <span className="min-w-0 text-ink-muted">
        {joinPresent([rejection?.note, rejection?.rejectedByName], ' · ')}
      </span>
    </div>
  );
});

/** Shows work that the server has not received yet, or has refused. */
export const UnsentWork = observer(function UnsentWork({ work }: { work: StagedWork }) {
  const manager = useService(InspectionsManager);
  const { isOffline } = useService(NetworkStatus);
  const sendTask = work instanceof StagedPhotos ? manager.savePhotosTask : manager.saveAllTask;

  if (!work.shouldSave)
    return (
      <ServerErrors
        heading={`Not saved: ${work.label}`}
        errors={work.serverErrors}
        onRetry={() => manager.retry(work)}
      />
    );

  return (
    <output className="flex flex-wrap items-center gap-2">
      <Badge tone="yellow">Not yet sent</Badge>
      {work.label}
      {!isOffline && sendTask.isIdle && (
        <Btn size="xs" onClick={() => manager.saveAllTask.start()}>
          Send Now
        </Btn>
      )}
    </output>
  );
});
