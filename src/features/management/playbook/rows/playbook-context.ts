import type { PlaybookScreen } from '../screens/playbook-screen';

/** The state that all rows of a playbook share. */
export interface PlaybookContext {
  screen: PlaybookScreen;
  /** Reloads the values that the server works out, such as an objective's progress. */
  reload: () => void;
}
