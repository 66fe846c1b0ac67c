import { ModelLoader } from '@data/caches/model-loader';

export class NativeAppReleaseLoader extends ModelLoader<'native-app-release'> {
  readonly modelName = 'native-app-release';

  protected override query = { sort: '-updated-at' };
}
