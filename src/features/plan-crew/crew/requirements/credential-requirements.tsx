import { useTask } from '@core/views/use-task';
import { isListed } from '@data/loading/record-list';
import { tryDelete } from '@data/persistence/try-save';
import { CredentialClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import { addCredential } from '../add-credential';
import type { Requirement } from '../plan-crew';

interface Props {
  requirement: Requirement;
  customerId: string | null;
}

export const CredentialRequirements = observer(function CredentialRequirements({
  requirement,
  customerId,
}: Props) {
  const links = requirement.crewRequirementCredentialClassifications.filter(isListed);

  const addUserCredentialTask = useTask(function* (classificationId: string) {
    const link = yield* addCredential(requirement, classificationId);
    link.isRecentlyCreated = true;
  });

  const removeTask = useTask(function* (link: (typeof links)[number]) {
    yield* tryDelete(link);
  });

  return (
    <div className="flex min-w-0 flex-col gap-2">
      <CredentialClassificationPicker
        label="Required credentials"
        blankLabel="Add a credential"
        customerId={customerId}
        only={({ id }) => links.every((link) => link.credentialClassificationId !== id)}
        value={null}
        isDisabled={addUserCredentialTask.isRunning}
        onChange={addUserCredentialTask.start}
      />
      <div className="flex flex-wrap gap-1.5 empty:hidden">
        {links.map((link) => (
          <Badge
            key={link.id}
            icon="times"
            variant="soft"
            tone={link.isRecentlyCreated ? 'green' : 'grey'}
            onClick={() => removeTask.start(link)}
          >
            <span className="sr-only">Remove </span>
            {link.credentialClassification?.name}
          </Badge>
        ))}
      </div>
    </div>
  );
});
