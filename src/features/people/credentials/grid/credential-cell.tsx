import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { isActiveOn } from '@records/credentials/is-active-on';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import type { GridCredential, GridCredentialType, GridUser } from '../records/credential-grid';
import type { CredentialsGridState } from './credentials-grid-state';

interface Props {
  grid: CredentialsGridState;
  person: GridUser;
  type: GridCredentialType;
  onSelect: (credentialId: string) => void;
}

/** Shows a person's credentials of one type, or a button that adds one. */
export const CredentialCell = observer(function CredentialCell({ grid, person, type, onSelect }: Props) {
  const today = useService(NavHierarchy).today;
  const held = type.userCredentials.filter(({ userId }) => userId === person.id);

  if (held.length === 0) {
    return (
      <Btn
        variant="ghost"
        size="xs"
        icon="plus"
        aria-label={joinPresent(['Give', person.name, type.name])}
        tooltip=""
        isPending={grid.isCreating(person.id, type.id)}
        onClick={() => grid.createCredentialTask.start(person.id, type.id)}
      />
    );
  }

  return (
    <span className="inline-flex flex-wrap gap-x-3 gap-y-1">
      {held.map((credential) => {
        const { tone, label } = standingOf(credential, today);

        return (
          <Badge key={credential.id} tone={tone} onClick={() => onSelect(credential.id)}>
            {label}
          </Badge>
        );
      })}
    </span>
  );
});

function standingOf(credential: GridCredential, today: Day): { tone: Tone; label: string } {
  const { issuedOn, expiresOn } = credential;

  if (isActiveOn(credential, today)) {
    return { tone: 'green', label: expiresOn ? `Until ${formatDay(expiresOn, 'll')}` : 'Active' };
  }

  return expiresOn && expiresOn < today
    ? { tone: 'red', label: `Expired ${formatDay(expiresOn, 'll')}` }
    : { tone: 'yellow', label: `From ${formatDay(issuedOn, 'll')}` };
}
