import { useRoute } from '@core/router/use-route';
import { validates } from '@core/validation/validates';
import { DEVELOPER } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { fields } from '@ui/reference-lists/fields';
import { ReferenceCard } from '@ui/reference-lists/reference-card';
import { referenceLinks } from '@ui/reference-lists/reference-links';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { developerScope, granted } from '../developer-scope';
import { certifications } from './certifications';
import { CLASSIFICATION_QUERY } from './classification-query';

export const screens = referenceScreens(
  referenceList({
    type: 'developer-trucker-certification-classification',
    title: 'Certification Classifications',
    kind: 'Classification',
    icon: 'certification',
    about: 'The programs, such as one for small businesses, under which this developer certifies truckers.',
    query: CLASSIFICATION_QUERY,
    scope: developerScope,
    canEdit: granted('current_user_can_manage_trucker_certification_classifications'),
    canDelete: (classification) => classification.currentUserCanDestroy,
    pageTitle: () => 'Classification',
    returnsToList: true,
    savedMessage: 'Changes saved',
    failureMessages: { destroy: 'There was a problem destroying the classification.' },
    fields: { name: fields.text({ rules: validates.presence() }) },
    details: ({ id }) => <ClassificationDetails id={id} />,
  }),
);

function ClassificationDetails({ id }: { id: string }) {
  const links = referenceLinks(
    useRoute(),
    `${DEVELOPER}.trucker-certification-classifications.show.certifications`,
  );

  return (
    <>
      <ReferenceCard list={certifications} links={links} />
      <BtnLinkTo to="~spend-report" query={{ classification: id }} icon="report" className="self-start">
        Spend Report
      </BtnLinkTo>
    </>
  );
}
