import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { trySave } from '@data/persistence/try-save';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { isBefore } from '@lib/dates/compare-dates';
import { gradedIncident } from '@records/incidents/graded-incident';
import type { FormController } from '@ui/forms/form-controller';
import { useForm } from '@ui/forms/use-form';
import { useIncidentUploads } from './incident-notices';
import { sharedEditsOf } from './shared-fields';

type Incident = RecordOf<'incident'>;

export interface IncidentEditor {
  form: FormController<Incident, boolean>;
  uploads: Uploads;
}

/** Saves the incident, and then attaches its files. If a file fails, this tells the user, and the incident stays saved. */
export function useIncidentEditor(
  incident: Incident,
  afterSave: (incident: Incident) => void,
  /** The incidents split from this one that get the same changes. */
  children: readonly Incident[] = [],
): IncidentEditor {
  const uploads = useIncidentUploads();

  const form = useForm({
    model: incident,
    rules: ({ startAt, endAt }) => ({
      startAt: validates.presence(),
      endAt: validates.inline(() => !isBefore(endAt, startAt) || 'Must not be before the start'),
    }),
    beforeValidate(model) {
      // The form has hidden these inputs, because the user has changed the kind or the shift. Their values must not be saved.
      if (!concernsEquipment(model)) model.rollbackField('equipment');
      if (model.isDownTime && !concernsShift(model)) model.isDownTime = false;
    },
    *submit(model): Flow<boolean> {
      const edits = sharedEditsOf(model);
      // Drops the saved machine only now. If the form finds a mistake first, the user can still go back to the former kind.
      const { kind, natures } = model.changedAttributes();
      if (model.equipmentId && !concernsEquipment(model) && (kind ?? natures)) model.equipmentId = null;

      const hasAllFiles = yield* uploads.attachOnceSaved(model.save());
      yield* trySave(children, edits);

      return hasAllFiles;
    },
    afterSubmit: (model) => afterSave(model),
  });

  return { form, uploads };
}

export function concernsEquipment(incident: Incident): boolean {
  return incident.kind === 'equipment' || !!gradedIncident(incident)?.natures.includes('property');
}

export function concernsShift({
  tenderJobScheduleShiftAsSubjectId,
  tenderJobScheduleShiftId,
}: Incident): boolean {
  return Boolean(tenderJobScheduleShiftAsSubjectId ?? tenderJobScheduleShiftId);
}
