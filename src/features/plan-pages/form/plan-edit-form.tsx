import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { isSearch, type PlanEditorProps } from '@features/plans/editor/plan-editor';
import { SetbackNotice } from '@features/plans/status/setback-notice';
import { splitCommaList } from '@lib/lists/membership';
import { ScrollManager } from '@session/layout/scroll-manager';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { AutosaveScope } from '@ui/inline-editors/autosave-scope';
import { SearchInput } from '@ui/inputs/search-input';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { DayAtAGlance } from './day-at-a-glance';
import { FormSection, matchingEditors } from './form-section';
import { PlanEditState } from './plan-edit-state';
import { SaveBar } from './save-bar';
import { SectionNav } from './section-nav';
import { SECTIONS } from './sections/sections';

interface Props extends PlanEditorProps {
  searchText: string;
  onSearch: (text: string) => void;
  /** The names of the open sections, joined by commas. An empty text means all. */
  openSections: string;
  onOpenSections: (sections: string) => void;
}

export const PlanEditForm = observer(function PlanEditForm(props: Props) {
  const { plan, searchText, onSearch, openSections, onOpenSections } = props;
  const state = useViewState(PlanEditState, { plan, onRefused: revealRefusal });
  const sections = useRef<HTMLDivElement>(null);
  const scrollManager = useService(ScrollManager);

  // A search looks through every section.
  const named = isSearch(searchText) ? [] : splitCommaList(openSections);
  const open = SECTIONS.map(({ value }) => value).filter((value) => named.includes(value));
  const next = open.length === 1 && SECTIONS[SECTIONS.findIndex(({ value }) => value === open[0]) + 1];
  const isFound = SECTIONS.some((section) => matchingEditors(section, plan, searchText).length > 0);

  function openSection(section: string) {
    onSearch('');
    onOpenSections(section);
    scrollManager.scrollToTop();
  }

  /** The refused editor may be in a closed section, or hidden by the search. */
  function revealRefusal() {
    onSearch('');
    onOpenSections('');
    requestAnimationFrame(() => sections.current?.querySelector<HTMLElement>('[aria-invalid=true]')?.focus());
  }

  return (
    <div className="grid grid-cols-1 items-start gap-x-8 gap-y-2 xl:grid-cols-[13rem_minmax(0,1fr)]">
      <div className="sticky top-title-bar z-10 -mx-1 flex flex-wrap items-center gap-3 bg-canvas px-1 py-2 max-sm:gap-2 xl:col-span-2">
        <SearchInput
          value={searchText}
          onSearch={onSearch}
          placeholder="Find a setting"
          className="min-w-0 flex-1 sm:max-w-80"
        />
        <SaveBar state={state} />
      </div>

      <div className="flex min-w-0 flex-col gap-3 xl:sticky xl:top-[calc(var(--title-bar-height)+3.75rem)] xl:gap-5">
        <SectionNav open={open} onOpen={openSection} />
        <DayAtAGlance plan={plan} />
      </div>

      <div ref={sections} className="flex min-w-0 flex-col gap-8 max-xl:pt-2">
        {plan.meta.current_user_can_update === false && (
          <AlertBox tone="orange">You may not change this plan, so its changes will be refused.</AlertBox>
        )}
        <SetbackNotice plan={plan} />
        <ServerErrors errors={state.serverErrors} />

        <AutosaveScope group={state.editors}>
          {SECTIONS.map((section) => (
            <FormSection
              key={section.value}
              {...{ section, plan, searchText }}
              isOpen={open.length === 0 || open.includes(section.value)}
            />
          ))}
        </AutosaveScope>

        {next && (
          <Btn icon="arrow-right" className="sm:self-end" onClick={() => openSection(next.value)}>
            Next: {next.title}
          </Btn>
        )}

        {!isFound && (
          <EmptyState
            icon="search"
            title="No setting matches"
            action={<Btn onClick={() => onSearch('')}>Clear search</Btn>}
          />
        )}
      </div>
    </div>
  );
});
