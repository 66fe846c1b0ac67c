import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import { branchScope } from '@features/organizations/reference-data/branch-scope';
import { managesBranch } from '@features/organizations/reference-data/list-rights';
import { formatKey } from '@lib/labels/key-labels';
import { yesNo } from '@lib/labels/value-labels';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { CertificationTypeMetadata } from '@records/certifications/certification-type-metadata';
import { requireAnyRight } from '@session/guards/guards';
import { filters } from '@ui/filters/filters';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Checkbox } from '@ui/inputs/checkbox';
import { Switch } from '@ui/inputs/switch';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

/** Changes whether certifications of this type need an expiration date. It saves at once, without the form. */
const RequiresExpirationToggle = observer(function RequiresExpirationToggle({
  type,
}: {
  type: RecordOf<'certification-type'>;
}) {
  const field = useAutosaveField(type, 'requiresExpiration', {
    label: joinPresent([type.name, 'requires expiration']),
  });

  return <Switch {...field} isLabelHidden className="relative inline-flex align-middle" />;
});

export const screens = referenceScreens(
  referenceList({
    type: 'certification-type',
    title: 'Certification Types',
    kind: 'Certification Type',
    icon: 'certification',
    about: "The kinds of certification that the branch's truckers can hold.",
    query: { include: 'broker' },
    paged: { sort: '-updated-at' },
    filters: {
      canApplyTo: filters.choice({
        label: 'Applies to',
        sentAs: 'can-apply-to',
        options: (screen) => kindOptions(screen.use(CertificationTypeMetadata).canApplyToTypes),
        loadedBy: kindsOf,
      }),
      canBeRequirementOf: filters.choice({
        label: 'Can be required by',
        sentAs: 'can-be-requirement-of',
        options: (screen) => kindOptions(screen.use(CertificationTypeMetadata).canBeRequirementOfTypes),
        loadedBy: kindsOf,
      }),
    },
    scope: branchScope,
    canEdit: managesBranch,
    canDelete: (type) => type.canDelete,
    deletedMessage: (name) => `Certification Type '${name}' was deleted`,
    newBehaviours: [
      requireAnyRight(['isUserBranchManager'], {
        message: "You don't have permissions to create a new certification type",
        fallbackRoute: '~certification-types',
      }),
    ],
    editBehaviours: [
      requireAnyRight(['isUserBranchManager'], {
        message: 'certification type cannot be edited.',
        fallbackRoute: '~certification-types.show',
      }),
    ],
    fields: {
      name: fields.text(),
      canApplyTo: {
        label: 'Applies to',
        input: (props, type) => (
          <Select {...props} {...loadingProps(kindsOf(type))} options={kindOptions(type.canApplyToTypes)} />
        ),
        show: kindLabel,
      },
      canBeRequirementOf: {
        label: 'Can be required by',
        input: (props, type) => (
          <MultiSelect
            {...props}
            {...loadingProps(kindsOf(type))}
            options={kindOptions(type.canBeRequirementOfTypes)}
          />
        ),
        show: (kinds) => kinds.map(kindLabel).join(', '),
      },
      requiresExpiration: {
        label: 'Requires expiration',
        input: (props) => (
          <Checkbox {...props} hint="Each certification of this type must say when it expires." />
        ),
        show: (isRequired, type) =>
          type.isEditable ? <RequiresExpirationToggle type={type} /> : yesNo(isRequired),
      },
    },
  }),
);

function kindsOf(owner: Pick<Owner, 'use'>) {
  return owner.use(CertificationTypeMetadata).metadata;
}

/** Returns the readable name of a kind. What the server calls a broker is a branch. */
function kindLabel(kind: Maybe<string>): string {
  return kind === 'Broker' ? 'Branch' : formatKey(kind);
}

function kindOptions(kinds: readonly string[]) {
  return kinds.map((value) => ({ value, label: kindLabel(value) }));
}
