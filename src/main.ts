import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular';
import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { App } from './app/app';
import { isIos } from './app/device/platform';
import { noCacheInterceptor, whiteLabelInterceptor } from './app/services/interceptors';
import { TranslationLoader } from './app/services/translation-loader';
import { CHECKS } from './checks';

bootstrapApplication(App, {
  providers: [
    provideIonicAngular({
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
