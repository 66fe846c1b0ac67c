import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { Configuration } from '@platform/configuration/configuration';
import { Page } from '@platform/page/page';
import { Btn } from '@ui/buttons/btn';
import { CopyBtn } from '@ui/buttons/copy-btn';
import { SearchInput } from '@ui/inputs/search-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type GlossaryListOptions, GlossaryListState } from './glossary-list-state';
import { GlossaryTermDetails } from './glossary-term-details';
import { GlossaryTermForm } from './glossary-term-form';

const TYPING_PAUSE = 500;

/** The whole page of the glossary: to search, to read, to listen to, and for administrators to write. */
export const GlossaryList = observer(function GlossaryList(
  props: GlossaryListOptions & { subtitle: string },
) {
  const { host } = useService(Configuration);
  const { address } = useService(Page);
  const list = useViewState(GlossaryListState, props);
  const [isAdding, setIsAdding] = useState(false);

  return (
    <PageLayout
      title="Glossary Terms"
      subtitle={props.subtitle}
      icon="glossary-term"
      width="narrow"
      toolbar={
        <SearchInput
          placeholder="Search"
          debounce={TYPING_PAUSE}
          value={list.searchTerm}
          onSearch={(text) => {
            list.searchTerm = text.trim();
          }}
        />
      }
      actions={
        <>
          {(list.canPlay || list.isPlayingAll) && (
            <Btn
              icon={list.isPlayingAll ? 'pause' : 'play'}
              onClick={list.isPlayingAll ? list.stopPlayingAll : list.startPlayingAll}
            >
              {list.isPlayingAll ? 'Stop' : 'Play All'}
            </Btn>
          )}
          <CopyBtn
            text={new URL('/glossary-terms.rss', host || address).href}
            successMessage="Copied. Paste into your RSS reader or podcast app to subscribe."
          >
            Copy Feed
          </CopyBtn>
          {list.canEdit && (
            <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
              New Term
            </Btn>
          )}
        </>
      }
    >
      <LoadedList
        aria-label="Glossary terms"
        from={list.pages}
        items={list.terms}
        empty={{ icon: 'glossary-term', title: 'No glossary terms found' }}
      >
        {(term) => (
          <ListItem
            title={term.term}
            isSelected={term.id === list.selectedId}
            onClick={() => list.toggle(term.id)}
            aside={!term.definition && 'Not defined yet'}
          >
            {term.id === list.selectedId && (
              <GlossaryTermDetails
                glossaryTerm={term}
                canEdit={list.canEdit}
                autoPlay={list.isPlayingAll}
                onEnded={list.selectNext}
                afterDelete={list.afterDelete}
              />
            )}
          </ListItem>
        )}
      </LoadedList>

      {isAdding && <GlossaryTermForm afterSave={list.afterCreate} onClose={() => setIsAdding(false)} />}
    </PageLayout>
  );
});
