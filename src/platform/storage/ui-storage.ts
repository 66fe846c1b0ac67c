import { namedStorage } from './named-storage';

/** Interface choices of this browser profile: one flat namespace for all features, kept across logouts. */
export class UiStorage extends namedStorage('ui', {
  branch: {},
  branchPinned: [],
  branchRejected: [],
  customer: {},
  customerPinned: [],
  customerRejected: [],
  trucker: {},
  truckerPinned: [],
  truckerRejected: [],
  'material-supplier': {},
}) {}
