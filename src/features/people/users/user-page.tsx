import { useRoute } from '@core/router/use-route';
import type { User } from '@records/users/user';
import { UserRoute } from '@session/perspectives/user-route';
import { PageLayout, type PageLayoutProps } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props extends Omit<PageLayoutProps, 'children'> {
  children: (user: User) => ReactNode;
}

/** The layout of every page about a user. */
export const UserPage = observer(function UserPage({ children, ...layout }: Props) {
  const { modelTask } = useRoute(UserRoute);

  return (
    <PageLayout width="narrow" {...layout}>
      <Loaded from={modelTask}>{children}</Loaded>
    </PageLayout>
  );
});
