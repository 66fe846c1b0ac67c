import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { ShiftReleasesCard } from '@features/lineups/releases/shift-releases-card';
import { ticketExpectation } from '@features/shifts/details/ticket-expectation';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { DispatchInstructionsEditor } from '@features/shifts/inline-editors/dispatch-instructions-editor';
import { getBrokerTenders } from '@features/shifts/tenders/tenders-of';
import { sortBy } from '@lib/lists/sort-by';
import { markdownText } from '@lib/markup/markdown-text';
import { humanize } from '@lib/text/casing';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ViewShift } from '@records/lineup-view/shift';
import { zoneOf } from '@records/zones/zone-of';
import { Card, CardBody } from '@ui/cards/card';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';
import { useFullShift } from '../full-shift';

const TYPING_PAUSE = 600;

export const ShiftDetailsDialog = observer(function ShiftDetailsDialog(props: {
  shift: ViewShift;
  onClose: () => void;
}) {
  const formatWhen = useFormatWhen();
  const full = useFullShift(props.shift.id);

  return (
    <Dialog
      title="Shift"
      description={full.value && formatWhen(full.value.startAt, { timeZone: zoneOf(full.value) })}
      onClose={props.onClose}
    >
      <Loaded from={full}>
        {(shift) => (
          <div className="grid grid-cols-1 gap-4">
            <Card title="Dispatch Instructions" shouldAnimate={false}>
              <CardBody>
                <DispatchInstructionsEditor shift={shift} />
              </CardBody>
            </Card>
            <TenderHistory shift={shift} />
            {shift.acceptedBrokerTenderJobScheduleShift && (
              <>
                <Expectations shift={shift.acceptedBrokerTenderJobScheduleShift} />
                <Incidents shift={shift.acceptedBrokerTenderJobScheduleShift} />
              </>
            )}
            <ShiftReleasesCard shiftId={shift.id} />
          </div>
        )}
      </Loaded>
    </Dialog>
  );
});

const TenderHistory = observer(function TenderHistory({ shift }: { shift: RecordOf<'job-schedule-shift'> }) {
  const changes = getBrokerTenders(shift)
    .flatMap((tender) => tender.tenderStatusChanges)
    .filter(({ status }) => status !== 'editing');
  if (changes.length === 0) return null;

  return (
    <Card title="Offers to Truckers" shouldAnimate={false}>
      {sortBy(changes, (change) => change.changedAt?.getTime()).map((change) => (
        <CardBody key={change.id}>
          <p className="font-medium wrap-anywhere">{change.tender?.seller?.companyName}</p>
          <StatusChangeDisplay statusChange={change} timeZoneId={zoneOf(shift)} />
        </CardBody>
      ))}
    </Card>
  );
});

const Expectations = observer(function Expectations({ shift }: ShiftProps) {
  const timeCard = useAutosave({
    label: 'Time card expected',
    subject: shift,
    value: shift.explicitIsExpectingTimeCard ?? !!shift.isExpectingTimeCard,
    save: (explicitIsExpectingTimeCard) => saveValues(shift, { explicitIsExpectingTimeCard }),
  });
  const tickets = useAutosave({
    label: 'Tickets expected',
    subject: shift,
    value: !!shift.isExpectingMaterialTransactions,
    save: (isExpecting) => saveValues(shift, ticketExpectation(shift, isExpecting)),
  });
  const message = useAutosaveField(shift, 'expectingMaterialTransactionsMessage', {
    label: 'Message to the driver about tickets',
    typingPause: TYPING_PAUSE,
  });

  return (
    <Card title="Expectations" shouldAnimate={false}>
      <CardBody className="grid grid-cols-1 gap-3">
        <Switch {...timeCard} />
        <Switch {...tickets} />
        {shift.isExpectingMaterialTransactions && <TextArea {...message} />}
      </CardBody>
    </Card>
  );
});

const Incidents = observer(function Incidents({ shift }: ShiftProps) {
  const queryAll = useService(QueryAll);
  const incidents = useComputedTask(shift.id, function* (id) {
    const found = yield* queryAll.perform('incident.report.incident', {
      filter: { 'tender-job-schedule-shift': id, status: 'open,closed,processing,parked' },
    });

    return found.filter(({ kind }) => kind !== 'overloading');
  });

  return (
    <Card title="Incidents" shouldAnimate={false}>
      <LoadedList from={incidents} empty={{ title: 'No incidents', isCompact: true }}>
        {(incident) => (
          <ListItem
            title={humanize(incident.kind) || 'Incident'}
            subtitle={markdownText(incident.description)}
            aside={<StatusBadge status={incident.status} />}
          />
        )}
      </LoadedList>
    </Card>
  );
});
