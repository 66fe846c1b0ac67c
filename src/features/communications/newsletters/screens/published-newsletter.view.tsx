import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { RelatedPanels } from '@features/communications/related/related-panels';
import { companyPage } from '@features/management/companies/company';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { Newsletter } from '@records/content/newsletter';
import { ADMIN } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { Facts } from '@ui/text/facts';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';

/** A reader's view of one newsletter. */
export const PublishedNewsletterView = observer(function PublishedNewsletterView() {
  const formatWhen = useFormatWhen();
  const store = useService(Store);

  const loaded = useComputedTask(useParam('newsletter_id'), function* (id) {
    return store.peek('newsletter', id) ?? (yield* store.find('newsletter', id, { include: 'organization' }));
  });

  return (
    <RecordPage
      from={loaded}
      title="Newsletter"
      icon="newsletter"
      header={(newsletter) => ({
        title: newsletter.summary,
        subtitle: <Facts of={[newsletter.organization?.companyName, formatWhen(newsletter.publishedOn)]} />,
        actions: <EditLink newsletter={newsletter} />,
        aside: (
          <RelatedPanels
            texts={[newsletter.summary, newsletter.body]}
            without={{ kind: 'newsletter', id: newsletter.id }}
          />
        ),
      })}
    >
      {(newsletter) => (
        <>
          <Card>
            <CardBody>
              <Markdown text={newsletter.body} />
            </CardBody>
          </Card>
          <FileAttachments of={newsletter} isReadOnly />
        </>
      )}
    </RecordPage>
  );
});

/** Shows a link to the form, for users who could also find the newsletter in their own list. */
const EditLink = observer(function EditLink({ newsletter }: { newsletter: Newsletter }) {
  const { isAdmin, membershipOptions } = useService(SessionUser);
  const { organization, organizationId } = newsletter;
  const page = companyPage(organization);

  const isMember = [
    ...membershipOptions.brokerMemberships,
    ...membershipOptions.customerMemberships,
    ...membershipOptions.truckerMemberships,
  ].some(
    (membership) =>
      membership.organizationId === organizationId &&
      membership.organizationModelName === newsletter.organizationModelName,
  );
  if (!isAdmin && !isMember) return null;

  return (
    <BtnLinkTo
      icon="edit"
      to={`${page?.route ?? ADMIN}.newsletters.show.edit`}
      params={{ ...page?.params, newsletter_id: newsletter.id }}
    >
      Edit
    </BtnLinkTo>
  );
});
