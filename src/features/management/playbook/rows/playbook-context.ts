import type { PlaybookScreen } from '../screens/playbook-screen';

/** What every row of a playbook needs of it. */
export interface PlaybookContext {
  screen: PlaybookScreen;
  /** Loads anew what the server works out, such as an objective's progress. */
  reload: () => void;
}
