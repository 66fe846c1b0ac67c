import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import type { Plan } from '@features/plans/editor/plan-editor';
import { FlashMessages } from '@platform/flash/flash-messages';
import { CurrentPosition, PositionError } from '@session/location/current-position';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { coordinatesText, parseCoordinates } from './coordinates-text';
import { type EquipmentRequirement, WITH_EQUIPMENT } from './equipment-of-plan';

export type Placeable = Plan | EquipmentRequirement;
export type Way = 'Inbound' | 'Outbound';

const DRAG_PAUSE_MS = 1000;

function readPair(record: Placeable, way: Way): string {
  return coordinatesText(
    record.isA('job-production-plan')
      ? {
          latitude: record[`explicitCrewRequirement${way}Latitude`],
          longitude: record[`explicitCrewRequirement${way}Longitude`],
        }
      : { latitude: record[`explicit${way}Latitude`], longitude: record[`explicit${way}Longitude`] },
  );
}

function savePair(record: Placeable, way: Way, text: string) {
  const { latitude, longitude } = parseCoordinates(text);
  const values = (prefix: string) => ({ [`${prefix}Latitude`]: latitude, [`${prefix}Longitude`]: longitude });

  return record.isA('job-production-plan')
    ? saveValues(record, values(`explicitCrewRequirement${way}`), WITH_EQUIPMENT)
    : saveValues(record, values(`explicit${way}`));
}

/** The coordinates of a plan or a machine. The user types them, drags the pin, or takes the device's position. */
export function useCoordinatePair(record: Placeable, way: Way) {
  const currentPosition = useService(CurrentPosition);
  const flashMessages = useService(FlashMessages);

  const field = useAutosave({
    label: `${way} coordinates`,
    subject: record,
    value: readPair(record, way),
    *save(text) {
      yield* savePair(record, way, text);
    },
  });

  /** Several quick drags make one save. */
  const dragTask = useTask({ policy: 'restartable' }, function* (text: string) {
    field.onChange(text);
    yield* sleep(DRAG_PAUSE_MS);
    field.onCommit?.();
  });

  const setToCurrentLocationTask = useTask(function* () {
    try {
      field.onChange(coordinatesText(yield* currentPosition.locate()));
      field.onCommit?.();
    } catch (failure) {
      if (!(failure instanceof PositionError)) throw failure;
      flashMessages.warning('Not able to obtain your current location.');
    }
  });

  return { field, dragTask, setToCurrentLocationTask };
}
