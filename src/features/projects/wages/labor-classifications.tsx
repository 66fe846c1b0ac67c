import { validates } from '@core/validation/validates';
import { formatUnitPrice } from '@features/projects/figures/figure-formats';
import { LaborClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { SessionUser } from '@session/user/session-user';
import { NumberInput } from '@ui/inputs/number-input';
import type { ReferenceField } from '@ui/reference-lists/reference-list';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { projectScope } from './project-scope';

const present = validates.presence({ message: 'Must be present.' });

const rate = (label: string): ReferenceField<number | null | undefined> => ({
  label,
  align: 'right',
  rules: present,
  input: (props) => <NumberInput {...props} prefix="$" />,
  show: (amount) => formatUnitPrice(amount),
});

export const screens = referenceScreens(
  referenceList({
    type: 'project-labor-classification',
    title: 'Labor Classifications',
    kind: 'Labor Classification',
    icon: 'hard-hat',
    about: 'The hourly wages that the project pays each class of labor.',
    query: { include: 'project,labor-classification' },
    scope: projectScope,
    canEdit: (route) => route.use(SessionUser).isMemberOfBranch,
    canDelete: () => true,
    fields: {
      laborClassificationId: {
        label: 'Labor classification',
        rules: present,
        input: (props) => <LaborClassificationPicker {...props} />,
        show: (_, wage) => wage.laborClassification?.name,
      },
      basicHourlyRate: rate('Basic rate'),
      fringeHourlyRate: rate('Fringe rate'),
      prevailingHourlyRate: {
        label: 'Prevailing rate',
        align: 'right',
        show: (amount) => formatUnitPrice(amount),
      },
    },
  }),
);
