import { namedStorage } from './named-storage';

/** How users have set up the screens in this browser. All features share these keys, and a logout does not remove them. */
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
