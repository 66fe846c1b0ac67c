import { MetadataService } from '@data/caches/metadata-service';
import { formatMembershipRole } from '@lib/labels/key-labels';
import type { Option } from '@ui/selects/option';

/** Audiences outside the branch. The author should check a note for them once more. */
const SENSITIVE_SCOPES = [
  'CustomerMembership:operations',
  'TruckerMembership:manager',
  'TruckerMembership:operations',
];

export class ReleaseNoteScopes extends MetadataService {
  readonly modelName = 'release-note';

  get options(): Option<string>[] {
    return this.textsOf('scopes').map((value) => ({ value, label: formatMembershipRole(value) }));
  }
}

export function sensitiveScopesOf(scopes: readonly string[]): string[] {
  return SENSITIVE_SCOPES.filter((scope) => scopes.includes(scope)).map(formatMembershipRole);
}
