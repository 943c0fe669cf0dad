import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { App } from './app/app';
import { isIos } from './app/device/platform';
import { noCacheInterceptor, whiteLabelInterceptor } from './app/services/interceptors';
import { provideIonic } from './app/services/ionic';
import { TranslationLoader } from './app/services/translation-loader';
import { CHECKS } from './checks';

bootstrapApplication(App, {
  providers: [
    provideIonic({
      useSetInputAPI: true,
      // Elsewhere an arrow is enough, and the title gets the room.
      backButtonText: isIos() ? 'Voltar' : '',
      swipeBackEnabled: false,
      hardwareBackButton: false,
    }),
    provideHttpClient(withInterceptors([noCacheInterceptor, whiteLabelInterceptor])),
    provideTranslateService({ loader: provideTranslateLoader(TranslationLoader) }),
    ...CHECKS,
  ],
}).catch((error) => console.error(error));
