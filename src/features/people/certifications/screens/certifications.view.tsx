import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { CertificationRow } from '../certification-row';
import { CertificationsRoute } from './certifications.route';

const GROUPS = [
  { title: 'Not approved', isApproved: false },
  { title: 'Approved', isApproved: true },
];

export const CertificationsView = routeView(CertificationsRoute, ({ modelTask }) => (
  <PageLayout
    title="Certifications"
    icon="certification"
    actions={
      <BtnLinkTo to="~certifications.new" variant="primary" icon="plus">
        New Certification
      </BtnLinkTo>
    }
  >
    <LoadedItems
      from={modelTask}
      empty={{
        icon: 'certification',
        title: 'No certifications yet',
        description: 'Add one, and set its status to “Submitted” for the branch to review it.',
      }}
    >
      {(certifications) => (
        <div className="grid grid-cols-1 gap-4">
          {GROUPS.map(({ title, isApproved }) => {
            const group = certifications.filter(({ approved }) => approved === isApproved);

            return (
              group.length > 0 && (
                <Card key={title} title={title}>
                  <List aria-label={title}>
                    {group.map((certification) => (
                      <CertificationRow key={certification.id} certification={certification} />
                    ))}
                  </List>
                </Card>
              )
            );
          })}
        </div>
      )}
    </LoadedItems>
  </PageLayout>
));
