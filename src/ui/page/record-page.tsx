import type { Loadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Loaded } from '../states/loaded';
import { PageLayout, type PageLayoutProps } from './page-layout';

interface RecordPageProps<T> extends Omit<PageLayoutProps, 'title' | 'children'> {
  from: Loadable<T>;
  /** The title until the record has loaded, or if it does not exist, such as "Job Site". */
  title: string;
  /** Returns the parts of the page's header for the loaded record. */
  header: (record: NonNullable<T>) => Partial<PageLayoutProps>;
  children: (record: NonNullable<T>) => ReactNode;
}

/** A whole screen about one record, in all its states: loading, missing, failed and loaded. */
export const RecordPage = observer(function RecordPage<T>({
  from,
  title,
  header,
  children,
  ...layout
}: RecordPageProps<T>) {
  const { value, isLoading } = from;
  const ofRecord = value == null ? {} : header(value);

  return (
    <PageLayout {...layout} {...ofRecord} title={ofRecord.title || (isLoading ? undefined : title)}>
      <Loaded from={from}>{children}</Loaded>
    </PageLayout>
  );
});
