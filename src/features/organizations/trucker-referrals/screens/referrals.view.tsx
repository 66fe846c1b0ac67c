import { routeView } from '@core/router/route-view';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { ReferralsRoute } from './referrals.route';

export const ReferralsView = routeView(ReferralsRoute, ({ modelTask }) => {
  const formatWhen = useFormatWhen();

  return (
    <PageLayout
      title="Trucker Referrals"
      subtitle="Who brought which trucker in"
      icon="handshake"
      actions={
        <BtnLinkTo to="~referrals.new" variant="primary" icon="plus">
          New Referral
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Referrals"
        from={modelTask}
        empty={{
          icon: 'handshake',
          title: 'No referrals yet',
          description: 'Note who brought a trucker in, and the bonuses that its first shifts earn.',
        }}
      >
        {(referral) => (
          <ListItem
            link={{ to: '~referrals.show', params: { referral_id: referral.id } }}
            title={referral.trucker?.companyName}
            subtitle={referral.user?.name && `Referred by ${referral.user.name}`}
            aside={formatWhen(referral.referredOn)}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
