import { routeView } from '@core/router/route-view';
import { isUnderCustomer } from '@features/billing/parties/party-route';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { agreementName } from '@records/rates/agreement-name';
import type { RateAgreement } from '@records/rates/rate-agreement';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { FilterControl } from '@ui/filters/filter-control';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { AgreementsRoute } from './agreements.route';

export const AgreementsView = routeView(AgreementsRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Rate Agreements"
    icon="rate-agreement"
    toolbar={
      <ListFilters screen={screen}>
        <FilterControl screen={screen} name="status" place="bar" />
      </ListFilters>
    }
    actions={
      <>
        {isUnderCustomer(route) && (
          <BtnLinkTo to="~rate-agreements.service-type-unit-of-measure-cohorts" icon="layers">
            Units Billed Together
          </BtnLinkTo>
        )}
        <BtnLinkTo to="~rate-agreements.new" variant="primary" icon="plus">
          New Agreement
        </BtnLinkTo>
      </>
    }
  >
    <LoadedList
      aria-label="Rate agreements"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'rate-agreement',
        title: 'No rate agreements',
        description: 'An agreement holds the prices at which time cards are billed.',
      })}
    >
      {(agreement) => <AgreementItem agreement={agreement} />}
    </LoadedList>
  </PageLayout>
));

const AgreementItem = observer(function AgreementItem({ agreement }: { agreement: RateAgreement }) {
  const formatDateTime = useFormatDateTime();

  return (
    <ListItem
      link={{ to: '~rate-agreements.show', params: { rate_agreement_id: agreement.id } }}
      title={agreementName(agreement)}
      subtitle={`Created ${formatDateTime(agreement.createdAt, 'll')}`}
      aside={<StatusBadge status={agreement.status} />}
    />
  );
});
