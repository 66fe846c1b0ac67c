import type { RecordOf } from '@core/store/record-types';
import { containsText } from '@lib/text/search';
import type { ComponentType } from 'react';

export type Plan = RecordOf<'job-production-plan'>;

export interface PlanEditorProps {
  plan: Plan;
}

/** A row of a section's table. */
export interface PlanEditor {
  Editor: ComponentType<PlanEditorProps>;
  /** The search finds the editor by these. An editor without keywords always shows. */
  keywords: readonly string[];
  /** Makes it a row of the card with this title. Otherwise the editor draws a card of its own. */
  card?: string;
  when?: (plan: Plan) => boolean | null | undefined;
}

/** The `card` of a row that its section's heading names well enough. */
export const UNTITLED = '';

const SHORTEST_SEARCH = 3;

export function isSearch(text: string): boolean {
  return text.trim().length >= SHORTEST_SEARCH;
}

export function shouldRender(keywords: readonly string[], searchText: string): boolean {
  if (keywords.length === 0 || !isSearch(searchText)) return true;

  return keywords.some((keyword) => containsText(keyword, searchText.trim()));
}
