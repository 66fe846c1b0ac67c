import { validates } from '@core/validation/validates';
import { Store } from '@data/store/store';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { formatDay } from '@lib/dates/format-in-zone';
import type { Maybe } from '@lib/values/presence';
import { DateInput, type DateInputProps } from '@ui/dates/date-input';
import { NumberInput } from '@ui/inputs/number-input';
import { type ReferenceField, referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { CLASSIFICATION_QUERY } from './classification-query';
import { formatMultiplier } from './format-multiplier';
import { MultipliersCard } from './multipliers-card';

const CLASSIFICATION = 'developer-trucker-certification-classification';

function dayField(label: string, tense?: DateInputProps['tense']): ReferenceField<Maybe<string>> {
  return {
    label,
    input: (props) => <DateInput {...props} tense={tense} isClearable />,
    show: (day) => formatDay(day),
  };
}

export const certifications = referenceList({
  type: 'developer-trucker-certification',
  title: 'Certifications',
  kind: 'Certification',
  icon: 'certification',
  about: 'What is spent with a certified trucker is credited to this classification.',
  query: {
    include:
      'classification,trucker,trucker.trailers,trucker.trailers.tractor,multipliers,multipliers.trailer',
    meta: {
      developer_trucker_certification: 'current_user_can_create_multipliers',
      developer_trucker_certification_multiplier: 'current_user_can_destroy',
    },
  },
  scope(route) {
    const classificationId = route.param('classification_id');

    return {
      filter: { classification: classificationId },
      values: { classificationId, developerId: route.param('developer_id') },
    };
  },
  *load(route) {
    const classification = yield* route.use(Store).find(CLASSIFICATION, route.param('classification_id'), {
      ...CLASSIFICATION_QUERY,
      include: `${CLASSIFICATION_QUERY.include},certifications,certifications.trucker,certifications.developer,certifications.classification`,
      reload: true,
    });

    return classification.certifications;
  },
  canEdit: (route) =>
    Boolean(
      route.use(Store).peek(CLASSIFICATION, route.param('classification_id'))
        ?.currentUserCanCreateCertifications,
    ),
  canDelete: () => true,
  pageTitle: (id) => `Certification #${id}`,
  fields: {
    truckerId: {
      label: 'Trucker',
      rules: validates.presence(),
      // The trucker of a saved certification cannot change, because its multipliers name that trucker's trailers.
      input: (props, { isNew }) => <TruckerPicker {...props} isDisabled={!isNew} />,
      show: (_, certification) => certification.trucker?.companyName,
    },
    startOn: dayField('Starts'),
    endOn: dayField('Ends', 'future'),
    defaultMultiplier: {
      rules: validates.number({ gte: 0, lte: 1 }),
      align: 'right',
      input: (props) => (
        <NumberInput {...props} hint="The share of the cost that is credited, from 0 to 1." />
      ),
      show: formatMultiplier,
    },
  },
  details: (certification) => <MultipliersCard certification={certification} />,
});

export const screens = referenceScreens(certifications);
