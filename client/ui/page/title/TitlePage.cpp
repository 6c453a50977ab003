#include "client/ui/page/title/TitlePage.h"

void TitlePage::createContents() {
    PageBase::createContents();
}
