import { useNavigate } from '@core/router/use-route';
import type { Flow, Run } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { NewIncidentForm } from '@features/incidents/form/new-incident-form';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { followUp } from '@ui/forms/follow-up';
import { observer } from 'mobx-react-lite';
import type { Incident, IncidentProps } from './incident-props';
import { moveFindings } from './move-findings';

/** Returns true if the incident could have another type. A branch's own incidents all have the same type. */
export function hasChoiceOfType({ subject, subjectModelName, status, isEditable }: Incident): boolean {
  return isEditable && !!subject && subjectModelName !== 'broker' && status !== 'abandoned';
}

/** Corrects the type of an incident. A saved type cannot change, so this creates a new incident and abandons the old one. */
export const CorrectTypeDialog = observer(function CorrectTypeDialog({
  incident,
  onClose,
}: IncidentProps & { onClose: () => void }) {
  const navigate = useNavigate();
  const { subject } = incident;
  const replaceTask = useTask(function* (corrected: Incident) {
    yield* replace(incident, corrected);
  });

  if (!subject) return null;

  const hasOpenChildren = incident.children.some(({ status }) => status !== 'abandoned');

  return (
    <NewIncidentForm
      dialogTitle="Correct the Type"
      dialogDescription={joinPresent([
        `It is recorded anew, with its files, tags, causes and action items. Incident #${incident.id} is abandoned, and keeps the rest, such as its comments.`,
        hasOpenChildren && 'Its child incidents stay as they are, under the old type.',
      ])}
      subject={subject}
      replaced={incident}
      afterSave={(corrected) => {
        replaceTask.start(corrected);
        onClose();
        navigate('browse.incidents.show', { params: { incident_id: corrected.id } });
      }}
      onCancel={onClose}
    />
  );
});

function replace(wrong: Incident, corrected: Incident): Run<void> {
  const store = wrong.use(Store);
  const nameOf = ({ modelName, id }: Incident) =>
    `${incidentTypeLabel(modelName).toLowerCase()} incident #${id}`;
  const addComment = (commentable: Incident, body: string) =>
    trySave(store.create('comment', { commentable }), { body });

  return toTheEnd(store, function* (): Flow {
    if (!(yield* trySave(wrong, { status: 'abandoned' })))
      store.app
        .use(FlashMessages)
        .warning(`Incident #${wrong.id} is still open, so both count. Abandon it on its page.`, {
          sticky: true,
          route: 'browse.incidents.show',
          params: { incident_id: wrong.id },
        });
    yield* trySave(wrong.fileAttachments, {
      attachedToModelName: corrected.recordSchema.resource,
      attachedToId: corrected.id,
    });
    yield* copyTags(wrong, corrected);
    // Adds a comment to both incidents. Each links to the other, so that nobody misses the earlier comments.
    yield* addComment(wrong, `Recorded anew as ${nameOf(corrected)}.`);
    yield* addComment(corrected, `Recorded before as ${nameOf(wrong)}.`);
    yield* moveFindings(wrong, corrected);
  });
}

function* copyTags(wrong: Incident, corrected: Incident): Flow {
  const tags = wrong.incidentTags.filter((tag) => tag.suits(corrected));
  if (tags.length === 0) return;

  yield* trySave(
    tags.map(({ id: incidentTagId }) =>
      wrong.use(Store).create('incident-tag-incident', { incident: corrected, incidentTagId }),
    ),
  );
  yield* followUp(corrected, () => corrected.reload({ include: 'incident-tags,incident-tag-incidents' }));
}
