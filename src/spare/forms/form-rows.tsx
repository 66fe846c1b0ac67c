import { containsText } from '@lib/text/search';
import { FieldLayout } from '@ui/inputs/field';
import { Heading } from '@ui/layout/heading';
import { createContext, type ReactNode, use } from 'react';

const SearchText = createContext('');

const SHORTEST_SEARCH = 3;

interface GroupProps {
  title?: string;
  /** Shows only the rows with a matching keyword. A group without any is left out. */
  searchText?: string | null;
  children: ReactNode;
}

/** A card of settings, each a `FormRow` with its label beside its control. */
export function FormRowGroup({ title, searchText, children }: GroupProps) {
  return (
    <section className="not-has-data-row:hidden">
      {title && <Heading className="mb-2 text-[0.9375rem] font-semibold">{title}</Heading>}
      <div className="divide-y rounded-card border bg-surface shadow-card">
        <SearchText value={searchText ?? ''}>
          <FieldLayout value="row">{children}</FieldLayout>
        </SearchText>
      </div>
    </section>
  );
}

/** A row without keywords always shows. */
export function FormRow({ keywords = [], children }: { keywords?: readonly string[]; children: ReactNode }) {
  const searchText = use(SearchText).trim();
  const isSearching = keywords.length > 0 && searchText.length >= SHORTEST_SEARCH;
  if (isSearching && !keywords.some((keyword) => containsText(keyword, searchText))) return null;

  return (
    <div data-row className="grid grid-cols-1 gap-3 px-gutter py-3">
      {children}
    </div>
  );
}
