import { ModelLoader } from '@data/caches/model-loader';

export class PressReleaseLoader extends ModelLoader<'press-release'> {
  readonly modelName = 'press-release';
}
