import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { ListItem } from '@ui/lists/list-item';
import { MapLink } from '@ui/navigation/map-link';
import { OutsideLink } from '@ui/navigation/outside-link';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { StopCompletionDialog } from './stop-completion-dialog';

export interface StopOptions {
  /** Pass this for the driver and for dispatchers. */
  canComplete?: boolean;
  /** The driver of the trip. Only the driver's own completions record a place. */
  driverId?: Maybe<string>;
  /** Pass this for the office. Deleting a completion opens the stop again. */
  canReopen?: boolean;
  afterSaveStopCompletion?: () => void;
}

interface Props extends StopOptions {
  stop: RecordOf<'equipment-movement-stop'>;
  number: number;
  isNext: boolean;
}

export const TripStop = observer(function TripStop(props: Props) {
  const { stop, number, isNext, canComplete, driverId, canReopen, afterSaveStopCompletion } = props;
  const confirm = useService(Confirm);
  const formatDateTime = useFormatDateTime();
  const [isShowingCompletionForm, setIsShowingCompletionForm] = useState(false);

  const { location } = stop;
  const completion = stop.stopCompletion?.isNew ? null : stop.stopCompletion;
  const timeZone = zoneOf(stop.trip?.jobProductionPlan ?? stop.trip ?? stop);
  const timeOf = (at: Date | null | undefined) => formatDateTime(at, 'ddd LT', { timeZone });

  const reopenTask = useTask({ policy: 'drop' }, function* () {
    const question = {
      title: `Delete the completion of stop ${number}?`,
      confirmLabel: 'Delete Completion',
      isDestructive: true,
    };
    if (completion && (yield* confirm.ask(question))) yield* tryDelete(completion);
  });

  return (
    <ListItem
      className="items-start"
      leading={
        <span
          data-tone={completion ? 'green' : isNext ? 'accent' : 'grey'}
          className="grid size-6 place-items-center rounded-full bg-tone-soft text-xs font-semibold text-tone-ink"
        >
          {completion ? <Icon name="check" size="sm" label="Completed" /> : number}
        </span>
      }
      title={
        <MapLink latitude={location?.latitude} longitude={location?.longitude}>
          {location?.name ?? 'No location'}
        </MapLink>
      }
      actions={
        canComplete &&
        !completion && (
          <Btn
            variant={isNext ? 'primary' : 'secondary'}
            icon="check"
            onClick={() => setIsShowingCompletionForm(true)}
          >
            Complete Stop
          </Btn>
        )
      }
      menu={
        canReopen &&
        completion && (
          <MenuItem icon="trash-alt" isDestructive onClick={reopenTask.start}>
            Delete Completion
          </MenuItem>
        )
      }
    >
      {stop.stopRequirements.map(({ id, kind, requirement, dueAt }) => (
        <div key={id} className="wrap-anywhere">
          <Facts
            of={[
              `${kind === 'origin' ? 'Pick up' : 'Drop'} ${formatEquipmentLabel(requirement?.equipment)}`,
              dueAt && `${kind === 'origin' ? 'from' : 'by'} ${timeOf(dueAt)}`,
            ]}
          />
          {requirement?.note && <p className="text-ink-muted">{requirement.note}</p>}
        </div>
      ))}

      {completion && (
        <div className="wrap-anywhere text-ink-muted">
          <Facts
            of={[
              `Completed ${timeOf(completion.completedAt)}`,
              !canComplete && completion.note,
              ...completion.fileAttachments.map((file) => (
                <OutsideLink key={file.id} href={file.bestUrl}>
                  {file.fileName}
                </OutsideLink>
              )),
            ]}
          />
          {canComplete && (
            <InlineEditor
              label="Note"
              value={completion.note ?? ''}
              blankLabel="No note"
              save={(note) => saveValues(completion, { note })}
            >
              {(field) => <TextArea {...field} />}
            </InlineEditor>
          )}
        </div>
      )}

      {isShowingCompletionForm && (
        <StopCompletionDialog
          stop={stop}
          driverId={driverId}
          afterSave={afterSaveStopCompletion}
          onClose={() => setIsShowingCompletionForm(false)}
        />
      )}
    </ListItem>
  );
});
