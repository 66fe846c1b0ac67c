import { useRoute } from '@core/router/use-route';
import type { RecordName } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import type { ModelTask } from '@data/loading/model-task';
import type { PagedModelTask } from '@data/paging/paged-model-task';
import type { BaseModel } from '@data/records/base-model';
import { containsText } from '@lib/text/search';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import type { FilteredScreen } from '@ui/filters/filtered-screen';
import { ListFilters } from '@ui/filters/list-filters';
import { SearchInput } from '@ui/inputs/search-input';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { EditorDialogs } from './editor-dialogs';
import { ReferenceEditor } from './reference-editor';
import { referenceLinks } from './reference-links';
import { nameOf, type ReferenceList } from './reference-list';
import { heldRecords } from './reference-records';
import { ReferenceRows } from './reference-rows';

export type ListTask = ModelTask<readonly BaseModel[]> | PagedModelTask<RecordName>;

interface Props {
  list: ReferenceList;
  screen: FilteredScreen;
  from: ListTask;
}

export const ReferenceListPage = observer(function ReferenceListPage({ list, screen, from }: Props) {
  const route = useRoute();
  const links = referenceLinks(route);

  const [searchText, setSearchText] = useState('');

  // After a change, load the page again. Only the server knows on which page the record belongs now, and whether it passes the
  // filters.
  const refresh = list.paged && from.reload;
  const editor = useViewState(ReferenceEditor, {
    list,
    route,
    links,
    afterSave: refresh,
    afterDestroy: refresh,
  });

  const newLabel = list.newLabel ?? `New ${list.kind}`;
  const look = { variant: 'primary', icon: 'plus', children: newLabel } as const;
  const newButton = links.new ? (
    <BtnLinkTo {...links.new} {...look} />
  ) : (
    <Btn onClick={editor.add} {...look} />
  );

  function shownRecords() {
    if (list.paged) return from.value?.filter((record) => !record.isDestroyed);

    // Wait until the list has loaded. Other screens may have loaded only some of its records.
    return (
      from.value &&
      heldRecords(list, route).filter((record) => containsText(nameOf(record, list), searchText))
    );
  }

  const search = list.searchPlaceholder && (
    <SearchInput placeholder={list.searchPlaceholder} value={searchText} onSearch={setSearchText} />
  );

  return (
    <PageLayout
      title={list.title}
      subtitle={list.about.replace(/^([^.]*)\.$/, '$1')}
      icon={list.icon}
      toolbar={list.filters ? <ListFilters screen={screen} /> : search}
      actions={editor.canCreate && newButton}
    >
      <LoadedItems
        from={from}
        items={shownRecords()}
        empty={
          searchText
            ? { icon: 'search', title: 'No matches' }
            : emptyOrNoMatches(screen, {
                icon: list.icon,
                title: `No ${list.title.toLowerCase()} yet`,
                description: editor.canCreate ? `Choose "${newLabel}" to add the first one.` : undefined,
              })
        }
      >
        {(records) => <ReferenceRows editor={editor} records={records} />}
      </LoadedItems>

      <EditorDialogs editor={editor} />
    </PageLayout>
  );
});
